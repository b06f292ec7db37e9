using System.Globalization;
using Hubbub.Engine.Tweens;

namespace Hubbub.Game.PlayerGames;

// What it says hangs over it for a while.
public partial class WorldMovableUnit
{
    private const int LongestText = 51;
    private const float LetterSeconds = 0.05f,
        Opacity = 0.9f;

    private static readonly HostLocal<int> Sorting = new();

    private Tween _typing;

    /// <summary>The order of the newest bubble, which lies in front of all others.</summary>
    public static int sortingSay
    {
        get => Sorting.Value;
        private set => Sorting.Value = value;
    }

    /// <param name="name">Who says it, if that is not plain to see.</param>
    /// <param name="delay">Seconds until it fades.</param>
    public void Say(string? name, string text, Color color, bool enableLongText, float delay)
    {
        if (!string.IsNullOrEmpty(name))
            text = $"{name}: {text}";
        var letters = StringInfo.ParseCombiningCharacters(text);
        if (!enableLongText && letters.Length > LongestText)
            text = text[..letters[LongestText]] + "...";
        _typing.Kill();
        _s.panelSay.Order = sortingSay = sortingSay % short.MaxValue + 1;
        _s.txtSay.Text = text;
        ShowBubble(color, delay);
    }

    /// <summary>Says it letter by letter.</summary>
    public void SayTyping(string text, Color color)
    {
        var letters = StringInfo.ParseCombiningCharacters(text);
        var seconds = letters.Length * LetterSeconds;
        _typing.Kill();
        _typing = Tween
            .Number(this, 0, letters.Length, seconds, shown =>
                _s.txtSay.Text = (int)shown < letters.Length ? text[..letters[(int)shown]] : text
            )
            .Ease(Ease.Linear);
        ShowBubble(color, seconds + 2);
    }

    /// <summary>Shows what it feels, by the id of the emotion's item.</summary>
    public void SayEmotion(int emotionID) => modelObject?.GetComponent<UnitSkin>()?.PlayEmotion(emotionID);

    private void ShowBubble(Color color, float delay)
    {
        _s.txtSay.Color = color;
        _s.groupSay.KillTweens();
        _s.groupSay.Alpha = Opacity;
        _s.panelSay.SetActive(true);
        _s.groupSay.TweenAlpha(0, 1).Delay(delay).OnComplete(() => _s.panelSay.SetActive(false));
    }
}
