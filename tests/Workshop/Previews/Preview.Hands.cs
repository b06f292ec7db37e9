using System.Globalization;
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using network;

namespace Hubbub.Workshop;

// What a player does on a screen.
public sealed partial class Preview
{
    /// <summary>Long enough for the server's answer and for a panel to come in.</summary>
    private const float Settling = 0.5f;

    /// <summary>How many tabs are turned at most: those that are made anew with every page would never all be seen.</summary>
    private const int MaxPages = 40;

    /// <summary>
    /// Steps with commas between them: a thing to click, "key:Tab", "hold:W", "type:hello", "wait:3", "use:32015" or "buff:3". After
    /// "finger" the clicks are taps on a touch screen.
    /// </summary>
    public void Do(string steps)
    {
        foreach (var step in steps.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            Test.StepSeconds(Settling);
            switch (step.Split(':', 2))
            {
                case ["key", var name] when Enum.TryParse<Key>(name, ignoreCase: true, out var key):
                    Test.Press(key);
                    break;
                case ["hold", var name] when Enum.TryParse<Key>(name, ignoreCase: true, out var key):
                    Host.Input.Post(InputEvent.KeyDown(key));
                    break;
                case ["type", var text]:
                    Host.Input.Post(InputEvent.Typed(text));
                    break;
                case ["wait", var number] when float.TryParse(number, CultureInfo.InvariantCulture, out var seconds):
                    Test.StepSeconds(seconds);
                    break;
                case ["finger"]:
                    Test.UsesFinger = true;
                    Test.Click(default);
                    break;
                case ["use", var number] when int.TryParse(number, out var item):
                    Use(item);
                    break;
                case ["buff", var number] when int.TryParse(number, out var buff):
                    Server.GiveBuff(buff);
                    break;
                default:
                    Click(step);
                    break;
            }
        }
    }

    /// <summary>Takes the bag's item of that row into use, in a match.</summary>
    public static void Use(int dataID)
    {
        var item = MyPlayer.Get()!.bag.FirstOrDefault(each => each.dataID == dataID);
        EdgeClient.Get().SendPacket(new UseCashItem { itemID = item?.id ?? throw new CommandLineException($"The bag has no {dataID}.") });
    }

    public void Click(string name) => Test.Click(MiddleOf(Find(name)));

    /// <summary>What can be clicked and has that name or id in its layout, or says that text; "prefab#3" is the third of several.</summary>
    public GameObject Find(string name)
    {
        var parts = name.Split('#');
        var place = parts is [_, var number] && int.TryParse(number, out var nth) ? nth - 1 : 0;
        var touchable = Touchable();
        var meant = touchable.Where(each => NamesOf(each).Contains(parts[0], StringComparer.OrdinalIgnoreCase)).ElementAtOrDefault(place);
        if (meant == null)
        {
            var known = touchable.Select(static each => string.Join(" = ", NamesOf(each).Take(3))).Distinct();
            throw new CommandLineException($"There is no '{name}' to click. There are:\n  {string.Join("\n  ", known)}");
        }
        return meant;
    }

    /// <summary>Shows the screen as it is, then each of its tabs in turn, also those that only another tab brings up.</summary>
    /// <returns>The word or name of the tab that is open now.</returns>
    public IEnumerable<string> TurnPages(GameObject screen)
    {
        var seen = new HashSet<Toggle>();
        yield return "";
        while (screen.IsAlive && seen.Count < MaxPages)
        {
            var tabs = screen.GetComponentsInChildren<Toggle>().FindAll(static tab => tab.GetComponentInParent<Tabs>() != null);
            seen.UnionWith(tabs.Where(static tab => tab.IsOn));
            if (tabs.FindLast(tab => tab.CanPress && !seen.Contains(tab)) is not { } next)
                yield break;
            seen.Add(next);
            next.Press();
            Settle();
            yield return NamesOf(next.GameObject).Last();
        }
    }

    /// <summary>Lets answers and panels come in, in few frames.</summary>
    public void Settle() => Wait(Settling);

    /// <summary>In long frames, which get through more of the game.</summary>
    public void Wait(float seconds)
    {
        for (var frames = MathF.Ceiling(seconds / LongFrame); frames > 0; frames--)
            Test.StepFrame(LongFrame);
    }

    /// <summary>All that a click on its middle would reach, from the top left.</summary>
    public List<GameObject> Touchable() =>
        [
            .. Host
                .Objects.FindAll<Component>()
                .Where(static each => each is IClickable or IPressable)
                .Select(static each => each.GameObject)
                .Distinct()
                .Where(each =>
                    each.Rectangle is { Rect: { Width: >= 1, Height: >= 1 } } && IsInside(Host.Interface.ObjectAt(MiddleOf(each)), each)
                )
                .OrderByDescending(static each => MathF.Round(MiddleOf(each).Y))
                .ThenBy(static each => MiddleOf(each).X),
        ];

    public static Vector2 MiddleOf(GameObject thing) => thing.Rectangle!.ToScreen(thing.Rectangle.Rect.Center);

    private static IEnumerable<string> NamesOf(GameObject thing) =>
        thing
            .GetComponentsInChildren<Text>()
            .Select(static text => text.Text)
            .Prepend(thing.GetComponent<Panel>()?.Icon ?? "")
            .Prepend(thing.Name.Replace("(Clone)", "").Trim())
            .Where(static name => name != "");

    private static bool IsInside(GameObject? part, GameObject whole)
    {
        for (var at = part?.Transform; at != null; at = at.Parent)
            if (at.GameObject == whole)
                return true;
        return false;
    }
}
