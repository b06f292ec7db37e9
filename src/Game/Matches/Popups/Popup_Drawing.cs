namespace Hubbub.Game.Matches;

/// <summary>A sheet of paper for doodles that nobody keeps: its layout has the board.</summary>
public sealed class Popup_Drawing : UIPopup;
