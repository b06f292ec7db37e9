namespace Hubbub.Game.Social;

/// <summary>Where players meet outside of the game: its layout has the pages.</summary>
public sealed class Popup_Community : UIPopup;

/// <summary>Marks the part of a layout that leads to the community's chats.</summary>
public sealed class Popup_Community_Chats : Component;
