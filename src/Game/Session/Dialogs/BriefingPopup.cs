using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Session;

/// <summary>
/// Somebody speaks: a picture and a text that is typed out. It goes by itself; a new message takes the place of the old one.
/// </summary>
public abstract class BriefingPopup : UIPopup_Base
{
    public Image image = null!;
    public Text text = null!;

    private Routine? _prevClose;

    /// <summary>Says the same once more.</summary>
    private Action? _repeat;

    /// <param name="say">The message in the player's language.</param>
    /// <param name="duration">How long the whole message stays, in seconds.</param>
    protected void Show(string sprite, Func<string> say, float duration)
    {
        _prevClose?.Stop();
        if (duration <= 0 && say() == "")
        {
            Hide(); // it only takes the place of the one before
            return;
        }
        ShowPicture(image, sprite);
        _prevClose = Run(Type(say(), duration));
        _repeat = () => Show(sprite, say, duration);
    }

    public override void HandleEvent(GameEvent e)
    {
        if (e.type == GameEventType.LANGUAGE_CHANGED && GameManager.Get().IsOpen(this))
            _repeat?.Invoke();
    }

    internal static void ShowPicture(Image image, string sprite)
    {
        image.Sprite = Utility.LoadResource<Sprite>(sprite);
        image.SetActive(image.Sprite != null);
    }

    private IEnumerator<Wait?> Type(string message, float duration)
    {
        yield return Wait.For(TypedText.TypeInto(text, message));
        yield return Wait.Seconds(duration);
        Hide();
    }
}
