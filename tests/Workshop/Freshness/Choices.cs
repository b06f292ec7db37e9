using System.Numerics;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;

namespace Hubbub.Workshop;

/// <summary>
/// Which tabs the player has chosen on a screen and where its lists stand, so that another one can be brought there, too.
/// </summary>
public sealed class Choices
{
    private const int MaxRounds = 10;

    private readonly HashSet<string> _chosen;
    private readonly Dictionary<string, Vector2> _places;

    public Choices(GameObject screen)
    {
        _chosen = [.. Offered(screen).Where(static toggle => toggle.IsOn).Select(toggle => PlaceOf(toggle, screen))];
        _places = screen.GetComponentsInChildren<ScrollView>().ToDictionary(view => PlaceOf(view, screen), static view => view.Offset);
    }

    /// <summary>
    /// Whether a row is there that only touches the edge of its list is a matter of rounding. So the lists move by less than a player sees.
    /// </summary>
    public static void MoveOffEdges(GameObject screen)
    {
        foreach (var view in screen.GetComponentsInChildren<ScrollView>())
            view.ScrollTo(Vector2.Max(Vector2.Zero, Vector2.Truncate(view.Offset) - new Vector2(0.5f)));
    }

    /// <summary>Makes the same choices on another screen. One may bring up others, so it goes on until nothing is left to choose.</summary>
    public void RepeatOn(GameObject screen, Action settle)
    {
        Choose(screen, settle);
        foreach (var view in screen.GetComponentsInChildren<ScrollView>())
            if (_places.TryGetValue(PlaceOf(view, screen), out var place))
                view.ScrollTo(place);
    }

    private void Choose(GameObject screen, Action settle)
    {
        for (var round = 0; round < MaxRounds; round++)
        {
            if (
                Offered(screen).Find(toggle => !toggle.IsOn && toggle.CanPress && _chosen.Contains(PlaceOf(toggle, screen))) is not { } next
            )
                return;
            next.Press();
            settle();
        }
    }

    /// <summary>The toggles that only choose what is shown. A switch changes something.</summary>
    private static List<Toggle> Offered(GameObject screen) =>
        screen
            .GetComponentsInChildren<Toggle>()
            .FindAll(static toggle => toggle is not Switch && toggle.GetComponentInParent<Tabs>() != null);

    /// <summary>Where a part lies on its screen, by names, as one screen may have more parts than the other.</summary>
    private static string PlaceOf(Component part, GameObject screen)
    {
        var place = "";
        for (var at = part.Transform; at.Parent is { } parent && at.GameObject != screen; at = parent)
        {
            var (child, name) = (at, at.GameObject.Name);
            var namesakes = parent.Children.Where(each => each.GameObject.Name == name);
            place = $"{name} {namesakes.TakeWhile(each => each != child).Count()}/{place}";
        }
        return place;
    }
}
