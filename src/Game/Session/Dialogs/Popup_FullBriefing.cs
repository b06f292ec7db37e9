using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>A message in front of a picture that fills the screen. Either may be missing.</summary>
public sealed class Popup_FullBriefing : BriefingPopup
{
    public Image fullimage = null!;
    public Panel backText = null!;

    public void Initialize(string sprite, string text, float duration, string fullsprite)
    {
        ShowPicture(fullimage, fullsprite);
        backText.SetActive(text != "");
        Show(sprite, text == "" ? "" : LocalizerUtility.L(text), duration, stays: text == "");
    }
}
