using System.Net;
using System.Net.Sockets;

namespace Hubbub.Engine.Services;

/// <summary>
/// The open internet without this machine and its neighbours. Names are looked up here, for every connection, so that neither a redirect
/// nor a name that changes its mind leads back inside.
/// </summary>
internal static class PublicNetwork
{
    /// <exception cref="IOException">The name belongs to no public machine.</exception>
    public static async ValueTask<Stream> Connect(SocketsHttpConnectionContext context, CancellationToken stop)
    {
        var (host, port) = (context.DnsEndPoint.Host, context.DnsEndPoint.Port);
        var addresses = Array.FindAll(await Dns.GetHostAddressesAsync(host, stop), IsPublic);
        return addresses.Length > 0
            ? await HttpRequest.Connect(addresses, port, stop)
            : throw new IOException($"{host} is no public server.");
    }

    public static bool IsPublic(IPAddress address)
    {
        if (address.IsIPv4MappedToIPv6)
            address = address.MapToIPv4();
        if (address.AddressFamily == AddressFamily.InterNetworkV6)
            return !(
                IPAddress.IsLoopback(address)
                || address.Equals(IPAddress.IPv6Any)
                || address.IsIPv6LinkLocal
                || address.IsIPv6SiteLocal
                || address.IsIPv6UniqueLocal
                || address.IsIPv6Multicast
            );
        return address.GetAddressBytes()
            is not (
                [0 or 10 or 127 or >= 224, ..]
                or [100, >= 64 and < 128, ..]
                or [169, 254, ..]
                or [172, >= 16 and < 32, ..]
                or [192, 168, ..]
                or [192, 0, 0, _]
            );
    }
}
