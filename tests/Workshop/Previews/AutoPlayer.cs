using Hubbub.Testing;
using network;

namespace Hubbub.Workshop;

/// <summary>Plays whole matches in the place of a preview's player, while the client shows them.</summary>
internal sealed class AutoPlayer : InterceptingConnector
{
    private readonly SurveyPlayer _player;
    private readonly Action<SurveyPlayer, float> _act;

    public AutoPlayer(PreparedServer server, Habit habit, int seed)
        : base(server.Network)
    {
        (server.Network.Delay, server.Network.Jitter) = (0, 0); // it goes on from where the server has it
        _player = new SurveyPlayer(server.Server, server.Player, static message => EdgeClient.Get().SendPacket(message), seed);
        _act = habit.Begin();
    }

    public void Play(float seconds) => _player.Play(_act, seconds);

    /// <summary>Brings the client's unit to where the server has it.</summary>
    public void Follow()
    {
        if (MyPlayerUnit.Get() is not { } unit)
            return;
        unit.position = _player.Me.Position;
        unit.starter.FPSmotor.Reset(float.RadiansToDegrees(MathF.Atan2(_player.Me.Facing.X, _player.Me.Facing.Z)), 0);
    }

    protected override void Pass(Packet packet, ILinkUser user)
    {
        _player.Take(packet);
        user.OnReceived(Writer.Write(packet));
    }
}
