#include "engine/base/StreamBuffer.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

namespace vobrk {

StreamBuffer::StreamBuffer(int size) : buf(size) {}

StreamBuffer::StreamBuffer(std::vector<uint8_t> bytes) : buf(std::move(bytes)) {
    if (buf.size() > std::numeric_limits<int>::max())
        throw std::length_error("more bytes than a stream holds");
    len = static_cast<int>(buf.size());
}

bool StreamBuffer::CheckSize(int64_t size) {
    if (size <= static_cast<int64_t>(buf.size())) return false;
    if (size > std::numeric_limits<int>::max()) throw std::length_error("more bytes than a stream holds");
    size_t capacity = std::max<size_t>(buf.size(), 1);
    while (capacity < static_cast<size_t>(size)) capacity *= 2;
    buf.resize(capacity);
    return true;
}

void StreamBuffer::SetPosition(int value) {
    if (value < 0) throw std::invalid_argument("Seek before begin");
    if (value > len) SetLength(value);
    pos = value;
}

int StreamBuffer::Seek(int64_t offset, Origin origin) {
    int64_t target = offset + (origin == Origin::Begin ? 0 : origin == Origin::Current ? pos : len);
    if (target < 0) throw std::invalid_argument("Seek before begin");
    if (target > len) throw std::invalid_argument("Seek after end");
    return pos = static_cast<int>(target);
}

void StreamBuffer::SetLength(int value) {
    if (value < 0) throw std::invalid_argument("a length below 0");
    CheckSize(value);
    len = value;
    pos = std::min(pos, len);
}

int StreamBuffer::Read(std::span<uint8_t> bytes) {
    int count = static_cast<int>(std::min<size_t>(Left(), bytes.size()));
    if (static_cast<size_t>(count) < bytes.size()) cut = true;
    if (Left() == 0) {
        std::ranges::fill(bytes, 0);
    } else {
        std::copy_n(buf.begin() + pos, count, bytes.begin());
        pos += count;
    }
    return count;
}

int StreamBuffer::ReadByte() {
    if (pos < len) return buf[pos++];
    cut = true;
    return -1;
}

void StreamBuffer::Compact() {
    std::copy(buf.begin() + pos, buf.begin() + len, buf.begin());
    len -= pos;
    pos = 0;
}

std::vector<uint8_t> StreamBuffer::ToArray() const { return {buf.begin(), buf.begin() + len}; }
std::vector<uint8_t> StreamBuffer::ToArrayFromPos() const { return {buf.begin() + pos, buf.begin() + len}; }

std::span<uint8_t> StreamBuffer::GetBuffer() { return buf; }

std::span<uint8_t> StreamBuffer::GetBufferAndAdvance(int length) {
    int start = pos;
    if (length > Left()) SetLength(pos + length);
    pos += length;
    return {buf.data() + start, static_cast<size_t>(length)};
}

}  // namespace vobrk
