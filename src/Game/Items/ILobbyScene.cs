namespace Hubbub.Game.Items;

/// <summary>What bag, crafting, shop and chat want of the lobby that they are opened in.</summary>
public interface ILobbyScene
{
    /// <summary>The costume of the figure that is shown.</summary>
    ResourceItem? Costume { get; }

    /// <summary>The summon that is selected in the shop's season tab; null while that tab is not shown.</summary>
    ResourceItem? SelectedSummon { get; }

    /// <summary>What turns when the player drags over the avatar.</summary>
    Transform PreviewTarget { get; }

    /// <summary>The avatar's model; none while there is none.</summary>
    UnitSkin? Skin { get; }

    /// <summary>Makes the open bag select that item.</summary>
    void SelectInInventory(TItem item);

    /// <summary>Opens the room-list lobby's shop on that tab; the other lobby does nothing.</summary>
    void OnSelectShop(int tab);

    /// <summary>Shows the player as a person or as a zombie.</summary>
    void ShowUnit(bool isHuman);

    /// <summary>Takes the avatar out of the picture, or brings it back.</summary>
    void SetUnitVisible(bool visible);

    void PlayEmotion(int emotionID);

    /// <summary>Looks at the stall and its keeper, or back at the avatar.</summary>
    void ShowShopView(bool isOpen);

    /// <summary>Brings the open tab of the shop window up to date, in the lobby that has one.</summary>
    void RefreshShop() { }

    /// <summary>Only the lobby that has a button for the clan does so.</summary>
    void OpenClanPopup() { }

    /// <summary>The channel button of the chat window works in this lobby, and there are others to choose.</summary>
    bool ChatSelectsChannel => false;

    /// <summary>Lets the player move to another edge server.</summary>
    void OnSelectChannel();
}

public static class LobbyScene
{
    /// <summary>None while another scene runs.</summary>
    public static ILobbyScene? Current => GameManager.Get().scene.OrNull() as ILobbyScene;
}
