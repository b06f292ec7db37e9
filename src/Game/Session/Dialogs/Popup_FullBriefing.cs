using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>A message in front of a picture that fills the screen, or the picture alone. With nothing to show it goes at once.</summary>
public sealed class Popup_FullBriefing : UIPopup
{
    public Image image = null!,
        fullimage = null!;
    public Text text = null!;
    public Panel backText = null!;

    private float _duration;
    private Routine? _prevClose;

    /// <param name="duration">How long the whole message stays, or the pictures alone, in seconds.</param>
    public void Initialize(string sprite, string text, float duration, string fullsprite)
    {
        _prevClose?.Stop();
        _duration = duration;
        BriefingPopup.ShowPicture(image, sprite);
        BriefingPopup.ShowPicture(fullimage, fullsprite);
        backText.SetActive(text != "");
        _prevClose = Run(_Say(text == "" ? "" : LocalizerUtility.L(text)));
    }

    private IEnumerator<Wait?> _Say(string message)
    {
        if (message != "")
            yield return Wait.For(TypedText.TypeInto(text, message));
        if (message != "" || image.GameObject.ActiveSelf || fullimage.GameObject.ActiveSelf)
            yield return Wait.Seconds(_duration);
        Hide(null);
    }
}
