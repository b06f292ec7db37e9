using Hubbub.Engine.Objects;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Shop;

/// <summary>A rich player in one of the lobbies, and what the client sends to the world.</summary>
public abstract class ShopWorld : IDisposable
{
    private readonly List<Packet> _sent = [];

    protected ShopWorld(string lobby)
    {
        Preview.EnterLobby(lobby);
        WorldClient.Get().sendCallback = _sent.Add;
    }

    protected Preview Preview { get; } = new();
    protected static MyPlayer Me => MyPlayer.Get()!;

    public void Dispose()
    {
        Preview.Dispose();
        GC.SuppressFinalize(this);
    }

    protected List<T> Sent<T>(Packet.Type type)
        where T : Message, new() => [.. _sent.Where(packet => packet.type == type).Select(static packet => packet.Get<T>()!)];

    protected void Settle() => Preview.Test.StepSeconds(0.5f);

    protected List<T> Shown<T>()
        where T : Component => Preview.Host.Objects.FindAll<T>().FindAll(static each => each.GameObject.ActiveInHierarchy);

    /// <summary>Says yes in the buy dialog, and gives what that sent.</summary>
    protected BuyCashItem Confirm()
    {
        GameManager.Get().GetPopup<Popup_BuyItem>()!.OnClickToOK();
        Settle();
        return Sent<BuyCashItem>(Packet.Type.BuyCashItem)[^1];
    }
}
