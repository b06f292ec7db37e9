using network;

namespace Hubbub.Bench;

/// <summary>A player who always has one request under way, and remembers what was confirmed.</summary>
internal sealed class Buyer(string account) : ILinkUser
{
    /// <summary>Something that costs gold, may be bought again and again, and is only counted.</summary>
    public const int Goods = 4701;

    private const int Kinds = 3;

    private readonly FrameWriter _writer = new(Frame.DefaultKey);
    private readonly ManualResetEventSlim _ended = new();
    private FrameReader _frames = new(Frame.DefaultKey);
    private ILink? _link;
    private int _asked;

    public string Account => account;

    /// <summary>Purchases, gifts to the clan and maps.</summary>
    public int[] Confirmed { get; private set; } = new int[Kinds];

    public void Begin(int port)
    {
        (Confirmed, _frames) = (new int[Kinds], new FrameReader(Frame.DefaultKey));
        _ended.Reset();
        _link = new TcpConnector().Connect("127.0.0.1", port, this);
    }

    public void AwaitEnd() => _ended.Wait();

    /// <param name="known">What the next server knows of each kind.</param>
    public int CountLost(int[] known) => Confirmed.Zip(known, static (confirmed, kept) => Math.Max(0, confirmed - kept)).Sum();

    void ILinkUser.OnOpened(ILink link)
    {
        _link = link;
        link.Send(_writer.Write(new Login { snsID = account }));
    }

    void ILinkUser.OnReceived(ReadOnlySpan<byte> bytes)
    {
        _frames.Append(bytes);
        while (_frames.TryRead(out var frame))
        {
            var packet = networkSerializer.Decode<Packet>(frame);
            if (packet.id > 0 && IsDone(packet))
                Confirmed[_asked]++;
            if (packet.id > 0 || packet.type == Packet.Type.LoginResult)
                Ask();
        }
    }

    void ILinkUser.OnClosed(string? reason) => _ended.Set();

    private void Ask()
    {
        _asked = Random.Shared.Next(Kinds);
        _link!.Send(
            _writer.Write(
                _asked switch
                {
                    0 => new BuyCashItem { itemID = Goods, cnt = 1 },
                    1 => new ClanDonate { gameMoney = 1 },
                    _ => new CreateCustomMap { name = "Bench", size = 16 },
                },
                id: 1
            )
        );
    }

    private static bool IsDone(Packet packet) =>
        packet.type switch
        {
            Packet.Type.BuyCashItemResult => packet.Get<BuyCashItem.Result>()!.status == 0,
            Packet.Type.CreateCustomMapResult => packet.Get<CreateCustomMap.Result>()!.status == 0,
            _ => packet.type == Packet.Type.ClanDonateHistory, // an alert refuses a gift
        };
}
