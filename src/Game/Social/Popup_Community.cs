namespace Hubbub.Game.Social;

/// <summary>Where players meet outside of the game: its layout has the pages.</summary>
public sealed class Popup_Community : UIPopup;
