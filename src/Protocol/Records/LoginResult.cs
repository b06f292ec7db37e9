namespace network;

partial class LoginResult
{
    /// <summary>Takes the result out of its envelope, where a long one stands compressed beside the usual place.</summary>
    public static LoginResult? From(Packet packet) =>
        packet.data is { } data ? networkSerializer.Decode<LoginResult>(Zlib.Decompress(data)) : packet.Get<LoginResult>();
}
