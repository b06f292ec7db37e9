using Hubbub.Engine.Hosting;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;

namespace Hubbub.Workshop;

/// <summary>Something to click, by what a player would call it, so that it is found again on another day.</summary>
/// <param name="Index">Its number among those that have the same name and words.</param>
public sealed record Target(string Name, string Words, int Index)
{
    public static Target Of(GameObject thing, IReadOnlyList<GameObject> touchable)
    {
        var (name, words) = (NameOf(thing), WordsOn(thing));
        return new Target(name, words, touchable.Where(each => NameOf(each) == name && WordsOn(each) == words).ToList().IndexOf(thing));
    }

    public static string NameOf(GameObject thing)
    {
        var screen = thing.GetComponentInParent<UIPopup_Base>()?.GetType() ?? thing.GetComponentInParent<UIPopup>()?.GetType();
        return $"{screen?.Name}/{thing.Name} {thing.GetComponent<Panel>()?.Icon}".TrimEnd();
    }

    /// <param name="screen">The class of a popup; none for the scene behind them.</param>
    public bool IsOn(string? screen) => Name.StartsWith($"{screen}/", StringComparison.Ordinal);

    /// <summary>What is on the screen now; null when there is no such thing within reach.</summary>
    public GameObject? Find(Preview preview) =>
        preview.Touchable().Where(each => NameOf(each) == Name && WordsOn(each) == Words).ElementAtOrDefault(Index);

    /// <returns>False when there is no such thing within reach.</returns>
    public bool Click(Preview preview)
    {
        if (Find(preview) is not { } thing)
            return false;
        preview.Test.Click(Preview.MiddleOf(thing));
        return true;
    }

    /// <summary>What it says and shows. A part of a list's row is known by the row.</summary>
    private static string WordsOn(GameObject thing)
    {
        var whole = thing.GetComponentInParent<UICell>()?.GameObject ?? thing;
        var pictures = whole.GetComponentsInChildren<Image>().Select(static image => image.Sprite).OfType<Sprite>();
        return string.Join(
            '|',
            whole.GetComponentsInChildren<Text>().Select(static text => text.Text).Concat(pictures.Select(Host.Current.Sprites.NameOf))
        );
    }
}
