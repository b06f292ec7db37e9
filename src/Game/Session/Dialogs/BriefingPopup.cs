using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>Somebody speaks: a picture and a text that is typed out. It goes by itself; a new message takes the place of the old one.</summary>
public abstract class BriefingPopup : UIPopup_Base
{
    public Image image = null!;
    public Text text = null!;

    private Routine? _prevClose;

    /// <param name="sprite">The name of the picture.</param>
    /// <param name="message">In the player's language.</param>
    /// <param name="duration">How long the whole message stays, in seconds.</param>
    /// <param name="stays">It is there until something else hides it.</param>
    protected void Show(string sprite, string message, float duration, bool stays = false)
    {
        _prevClose?.Stop();
        ShowPicture(image, sprite);
        _prevClose = stays ? null : Run(_Say(message, duration));
    }

    protected static void ShowPicture(Image image, string sprite)
    {
        image.Sprite = Utility.LoadResource<Sprite>(sprite);
        image.SetActive(image.Sprite != null);
    }

    private IEnumerator<Wait?> _Say(string message, float duration)
    {
        yield return Wait.For(TypedText.TypeInto(text, message));
        yield return Wait.Seconds(duration);
        Hide();
    }
}
