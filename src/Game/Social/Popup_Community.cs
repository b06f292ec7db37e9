namespace Hubbub.Game.Social;

/// <summary>Where players meet outside of the game: its layout has the pages.</summary>
public sealed class Popup_Community : UIPopup
{
    /// <summary>At least one of its pages has an address.</summary>
    public static bool IsOffered => Links.Has("CafeURL") || Links.Has("FacebookPageURL") || Links.Has("DiscordURL");
}

/// <summary>Marks the part of a layout that leads to the community's chats.</summary>
public sealed class Popup_Community_Chats : Component;
