using System.Security.Cryptography;

namespace Hubbub.LocalServer.Saving;

/// <summary>The form of a save on disk: a signature, the SHA-256 of the content, and the content. Only its owner can read it.</summary>
internal static class SaveFile
{
    private static ReadOnlySpan<byte> Signature => "HUBBUB1\n"u8;

    /// <summary>Replaces the file as a whole: a crash leaves the old one or the new one.</summary>
    public static void Write(string path, byte[] content)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using (var stream = new FileStream(path + ".new", options))
        {
            stream.Write(Signature);
            stream.Write(SHA256.HashData(content));
            stream.Write(content);
            stream.Flush(flushToDisk: true);
        }
        File.Move(path + ".new", path, overwrite: true);
    }

    /// <param name="mayBeBare">Takes a file without a signature as it is: older versions wrote those.</param>
    /// <exception cref="InvalidDataException">The file is not as it was written.</exception>
    public static byte[] Read(string path, bool mayBeBare)
    {
        var file = File.ReadAllBytes(path);
        if (!file.AsSpan().StartsWith(Signature))
            return mayBeBare ? file : throw new InvalidDataException("Its signature is missing.");
        var start = Signature.Length + SHA256.HashSizeInBytes;
        if (file.Length < start || !SHA256.HashData(file.AsSpan(start)).AsSpan().SequenceEqual(file.AsSpan(Signature.Length..start)))
            throw new InvalidDataException("Its checksum is wrong.");
        return file[start..];
    }
}
