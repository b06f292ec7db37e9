namespace Hubbub.Game.Session;

/// <summary>A few words at the lower edge, while the game goes on.</summary>
public sealed class Popup_Briefing : BriefingPopup
{
    public void Initialize(string sprite, string text, float duration) => Show(sprite, () => LocalizerUtility.L(text), duration);

    public void Initialize(string sprite, string text, float duration, string value) =>
        Show(sprite, () => LocalizerUtility.L(text, value), duration);
}
