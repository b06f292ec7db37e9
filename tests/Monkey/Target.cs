using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Monkey;

/// <summary>Something to click, by what a player would call it, so that it is found again on another day.</summary>
/// <param name="Place">Among those that have the same name and words.</param>
internal sealed record Target(string Name, string Words, int Place)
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

    /// <returns>False when there is no such thing within reach.</returns>
    public bool Click(Preview preview)
    {
        if (preview.Touchable().Where(each => NameOf(each) == Name && WordsOn(each) == Words).ElementAtOrDefault(Place) is not { } thing)
            return false;
        preview.Test.Click(Preview.MiddleOf(thing));
        return true;
    }

    private static string WordsOn(GameObject thing) =>
        string.Join('|', thing.GetComponentsInChildren<Text>().Select(static text => text.Text));
}
