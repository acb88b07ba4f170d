/*
 * Passes values on to the wrapped stream at its current position, with numbers copied byte for
 * byte from memory. Byte order must therefore be settled by the caller, as ResourceWriteStream
 * does before it calls Write. pPosition, Seek and SeekToEnd let a caller return to a header,
 * overwrite it once the length is known, and go on at the end.
 */
using System.IO;
using System.Runtime.InteropServices;

namespace Veltrix.Content.Util;

public static partial class DataIO
{
    /// <summary>Writes numbers, in the machine's byte order, and bytes to a stream.</summary>
    public sealed class BinaryResourceWriter(Stream inStream) : IDisposable
    {
        /// <summary>The version for the header.</summary>
        public byte mVersion { get; set; }

        /// <summary>The flags for the header.</summary>
        public byte mAttributes { get; set; }

        public long pPosition => inStream.Position;

        public void Write(short inValue) => WriteBytesOf(inValue);

        public void Write(ushort inValue) => WriteBytesOf(inValue);

        public void Write(int inValue) => WriteBytesOf(inValue);

        public void Write(uint inValue) => WriteBytesOf(inValue);

        public void Write(float inValue) => WriteBytesOf(inValue);

        public void Write(byte inValue) => inStream.WriteByte(inValue);

        public void Write(byte[] inBytes) => inStream.Write(inBytes);

        public void Seek(long inPosition) => inStream.Position = inPosition;

        public void SeekToEnd() => inStream.Seek(0, SeekOrigin.End);

        public void Dispose() => inStream.Dispose();

        /// <summary>
        /// T must hold no references, or AsBytes throws. The span covers the parameter itself, so
        /// no buffer is allocated.
        /// </summary>
        private void WriteBytesOf<T>(T inValue) where T : struct => inStream.Write(MemoryMarshal.AsBytes(new ReadOnlySpan<T>(in inValue)));
    }
}
