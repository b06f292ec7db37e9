namespace network;

partial class LoginResult
{
    /// <summary>Takes the result out of its envelope, where a long one stands compressed beside the usual place.</summary>
    /// <exception cref="NotFiniteNumberException">A number in there is infinite or undefined.</exception>
    public static LoginResult? From(Packet packet) =>
        packet.data is { } data
            ? networkSerializer.Read(new LoginResult(), Zlib.Decompress(data), mustBeFinite: true)
            : packet.Get<LoginResult>();
}
