using Hubbub.Testing;
using network;

namespace Hubbub.Monkey;

/// <summary>How a request ends.</summary>
internal enum Ending
{
    Success,
    Refusal,
    Silence,

    /// <summary>The reply comes when the client has given up.</summary>
    Lateness,
}

/// <summary>Lets requests of a client end otherwise than the server means.</summary>
internal sealed class FatefulConnector(IConnector honest) : InterceptingConnector(honest)
{
    public const string RefusalText = "The server would rather not.";

    /// <summary>In seconds; the client waits for fifteen.</summary>
    private const float Lateness = 17;

    private readonly List<(float Due, ILinkUser User, byte[] Reply)> _late = [];
    private float _now;

    /// <summary>Decides about each reply.</summary>
    public Func<Packet, Ending> Choose { get; set; } = static _ => Ending.Success;

    /// <summary>For a while nothing is decided, and every reply comes as it is.</summary>
    public bool IsHonest { get; set; }

    /// <summary>The player cannot know the truth: a list never came, or the server has done what it seemed to refuse.</summary>
    public bool HasKeptSecrets { get; set; }

    /// <summary>Some reply did not come as the server had sent it.</summary>
    public bool HasInterfered { get; set; }

    public void Step(float seconds)
    {
        _now += seconds;
        foreach (var (_, user, reply) in _late.Where(each => each.Due <= _now).ToArray())
            user.OnReceived(reply);
        _late.RemoveAll(each => each.Due <= _now);
    }

    protected override void Pass(Packet packet, ILinkUser user)
    {
        var ending = packet.id == 0 || IsHonest ? Ending.Success : Choose(packet);
        if (ending == Ending.Refusal && packet.Open() is not IOutcome)
            ending = Ending.Success;
        HasInterfered |= ending != Ending.Success;
        HasKeptSecrets |= ending == Ending.Refusal || ending != Ending.Success && Trail.IsHarmless(packet);
        switch (ending)
        {
            case Ending.Refusal:
                var outcome = (IOutcome)Activator.CreateInstance(packet.Open()!.GetType())!;
                outcome.status = StatusCode.FAILED;
                if (outcome is IReply reply)
                    reply.message = RefusalText;
                user.OnReceived(Writer.Write((Message)outcome, packet.id));
                break;
            case Ending.Silence:
                break;
            case Ending.Lateness:
                _late.Add((_now + Lateness, user, Writer.Write(packet).ToArray()));
                break;
            default:
                user.OnReceived(Writer.Write(packet));
                break;
        }
    }
}
