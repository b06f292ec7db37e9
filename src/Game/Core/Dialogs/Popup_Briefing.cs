/*
 * Both Initialize methods translate their text key and pass the result to Show, which sets the
 * picture and starts the Type routine that writes the text, waits and hides the popup.
 */
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Core;

/// <summary>Somebody speaks: a picture and a text that is typed out, and goes by itself.</summary>
public sealed class Popup_Briefing : UIPopup_Base, IStandIn
{
    public Image image = null!;
    public Text text = null!;

    private Routine? _prevClose;

    public void Initialize(string sprite, string text, float duration) => Show(sprite, LocalizerUtility.L(text), duration);
    public void Initialize(string sprite, string text, float duration, string value) => Show(sprite, LocalizerUtility.L(text, value), duration);

    public void FillWithStandIns() => Initialize("", "Briefing_Sample", 60);

    private void Show(string sprite, string message, float duration)
    {
        // Without this, an earlier message's routine would go on typing into the same text and
        // hide the new message too soon.
        _prevClose?.Stop();
        image.Sprite = Utility.LoadResource<Sprite>(sprite);
        // Without a sprite the whole picture object is switched off.
        image.GameObject.SetActive(image.Sprite != null);
        _prevClose = Run(Type(message, duration));
    }

    private IEnumerator<Wait?> Type(string message, float duration)
    {
        yield return Wait.For(TypedText.TypeInto(text, message));
        // Counts from the end of the typing, so a long text stays up longer in all than duration.
        yield return Wait.Seconds(duration);
        Hide();
    }
}
