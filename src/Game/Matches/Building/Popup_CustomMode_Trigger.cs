namespace Hubbub.Game.Matches;

/// <summary>Says that a tile has no triggers to set.</summary>
public sealed class Popup_CustomMode_Trigger : UIPopup;
