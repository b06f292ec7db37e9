/*
 * Proves, over a real loopback socket, that a link holds back its sender while its user is busy
 * and then delivers every byte, with the test class itself as that user.
 */
using System.Net;
using System.Net.Sockets;
using network;

namespace Hubbub.Game.Tests.Network;

public sealed class TcpLinkTests : ILinkUser
{
    private readonly TaskCompletionSource _end = new();
    private long _received;
    private volatile bool _isBusy = true;

    bool ILinkUser.IsBusy => _isBusy;

    [Fact]
    public async Task ABusyUserGetsNothingMoreForAWhile()
    {
        const int Length = 32 << 20; // more than the system keeps for either side
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        using var client = new TcpClient();
        await client.ConnectAsync((IPEndPoint)listener.LocalEndpoint, TestContext.Current.CancellationToken);
        TcpLink.Accept(await listener.AcceptSocketAsync(TestContext.Current.CancellationToken), this);

        var sending = client.GetStream().WriteAsync(new byte[Length], TestContext.Current.CancellationToken).AsTask();
        await Task.WhenAny(sending, Task.Delay(500, TestContext.Current.CancellationToken));
        // The 32 MiB write can't finish within half a second unless the link keeps reading, and at
        // most 16 MiB may have reached the user.
        Assert.False(sending.IsCompleted);
        Assert.InRange(Interlocked.Read(ref _received), 0, Length / 2);

        _isBusy = false;
        await sending;
        client.Close();
        // The closing comes after the last bytes, so waiting for it makes the total final before
        // it is compared.
        await _end.Task;
        Assert.Equal(Length, _received);
    }

    void ILinkUser.OnOpened(ILink link) { }

    void ILinkUser.OnReceived(ReadOnlySpan<byte> bytes) => Interlocked.Add(ref _received, bytes.Length);

    void ILinkUser.OnClosed(string? reason) => _end.SetResult();
}
