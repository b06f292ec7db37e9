using Hubbub.Engine.Objects;

namespace Hubbub.Workshop;

/// <param name="Page">The tab that was open; empty for the first one.</param>
/// <param name="Push">One of <see cref="ServerPushes"/>.</param>
/// <param name="Changes">
/// What is on the open screen only, with "-", what is on the fresh one only, with "+", and what lies elsewhere on it, with "~".
/// </param>
public sealed record StalePage(string Popup, string Page, string Push, IReadOnlyList<string> Changes)
{
    private const int ShownLines = 12;

    public override string ToString() =>
        $"{Popup}{(Page == "" ? "" : $", {Page}")}, {Push}:\n  {string.Join("\n  ", Changes.Take(ShownLines))}";
}

/// <summary>
/// An open screen shows what it would show if it were opened now. This opens it, lets something happen, and compares it with the same
/// screen opened anew, in a window of the size that it has by then.
/// </summary>
public sealed class FreshLook(Preview preview)
{
    private const float Glance = 0.5f;

    /// <summary>
    /// How long a screen rests before it is read, in glances. Some open with a short show; what still moves after the longest time always
    /// will.
    /// </summary>
    private const int ShortestRest = 9,
        LongestRest = 16;

    /// <summary>How long a screen may wait for answers, in glances: longer than the client does for two, one after the other.</summary>
    private const int LongestQuestion = 70;

    /// <summary>Popups that cannot be compared: chance or a pen decides what they show, or it is there only once.</summary>
    private static readonly HashSet<string> Fickle =
    [
        nameof(Popup_Loading),
        nameof(Popup_Slot),
        nameof(Popup_LevelUp),
        nameof(Popup_LobbyTutorial),
        nameof(Popup_ItemReward), // its show takes longer than anybody looks here
        nameof(Popup_Events_Old), // each opening collects a gift
        nameof(Popup_Drawing),
    ];

    /// <summary>Popups that tell of guests in rooms, who come and go.</summary>
    private static readonly string[] Crowded = [nameof(Popup_RoomList), nameof(Popup_SelectMode), nameof(Popup_SelectTown)];

    /// <summary>The popups that are compared, by the place where they are opened: the scene and the mode of its match.</summary>
    public static ILookup<string, string> Popups { get; } =
        Screens
            .Popups.Keys.Where(static name => Screens.ClassOf(name) != null && !Fickle.Contains(name))
            .Order()
            .ToLookup(static name => PlaceOf(Openers.For(name)));

    /// <summary>Tries every tab. The preview has to be where the popup is opened.</summary>
    /// <param name="pushes">Some of <see cref="ServerPushes"/>, each tried on its own.</param>
    public IEnumerable<StalePage> FindStalePages(string popup, IReadOnlyDictionary<string, Action<Preview>> pushes)
    {
        var pages = ListPages(popup);
        foreach (var (number, page) in pages.Index())
        foreach (var (name, push) in pushes)
            if (Compare(popup, number, push) is { Count: > 0 } changes)
                yield return new StalePage(popup, page, name, changes);
    }

    /// <summary>The same for a lobby, with its balances and badges, or another scene. The fresh one is that of a new start.</summary>
    /// <param name="scene">In which the player is.</param>
    public IEnumerable<StalePage> FindStaleLobby(string scene, IReadOnlyDictionary<string, Action<Preview>> pushes)
    {
        foreach (var (name, push) in pushes)
        {
            var size = preview.WindowSize;
            preview.IsTimeStopped = true;
            push(preview);
            FaceMenus();
            var open = ReadAtRest(preview, GameManager.Get().scene!.GameObject);
            var choices = new Choices(GameManager.Get().scene!.GameObject);
            preview.Restart();
            preview.IsTimeStopped = true;
            preview.Enter(scene);
            choices.RepeatOn(GameManager.Get().scene!.GameObject, preview.Settle);
            var changes = open.ChangesTo(ReadAtRest(preview, GameManager.Get().scene!.GameObject), withPlaces: true).ToList();
            preview.IsTimeStopped = false;
            preview.WindowSize = size;
            if (changes.Count > 0)
                yield return new StalePage(scene, Page: "", name, changes);
        }
    }

    /// <summary>The same for a running match. The fresh one is that of a player who was away and comes back to it.</summary>
    public IEnumerable<StalePage> FindStaleMatch(int mode, IReadOnlyDictionary<string, Action<Preview>> pushes)
    {
        foreach (var (name, push) in pushes)
        {
            preview.EnterMatch(new RoomChoice(mode));
            preview.Test.StepUntil(() => Scene_Game.Get()!.panelGameUI.ActiveInHierarchy, "the match had begun", seconds: 90); // a story opens with a scene
            var size = preview.WindowSize;
            preview.IsTimeStopped = true;
            push(preview);
            GameManager.Get().GetPopup<Popup_Briefing>()?.Hide(); // who comes back in its last seconds does not see it again
            var open = ReadAtRest(preview, GameManager.Get().scene!.GameObject);
            preview.Restart();
            preview.IsTimeStopped = true;
            preview.ReturnToMatch();
            preview.Settle();
            GameManager.Get().GetPopup<Popup_Pause>()?.Hide(); // who comes back to the kitchen finds it paused
            var fresh = ReadAtRest(preview, GameManager.Get().scene!.GameObject);
            var changes = open.ChangesTo(fresh, withPlaces: true).Where(static change => IsOldText(change) || IsMove(change)).ToList();
            preview.IsTimeStopped = false;
            preview.WindowSize = size;
            if (changes.Count > 0)
                yield return new StalePage($"match {mode}", Page: "", name, changes);
        }
    }

    /// <summary>
    /// What the lobby's popups show only until the server, too, was closed and started again. Before that the client starts anew, so that
    /// nothing is left but what the server knows.
    /// </summary>
    public IEnumerable<StalePage> FindForgotten()
    {
        var popups = Popups[Scenes.Lobby].Except(Crowded).ToList();
        preview.Server.StockClanShops();
        var (_, known, kept) = (ReadAll(), ReadAfterRestart(withServer: false), ReadAfterRestart(withServer: true)); // what was new is seen by then
        foreach (var popup in popups)
        {
            var (before, after) = (known[popup], kept[popup]);
            string[] changes =
            [
                .. before.Except(after).Select(static line => $"- {line}"),
                .. after.Except(before).Select(static line => $"+ {line}"),
            ];
            if (changes.Length > 0)
                yield return new StalePage(popup, Page: "", "the server started anew", changes);
        }

        Dictionary<string, HashSet<string>> ReadAfterRestart(bool withServer)
        {
            preview.Restart(withServer);
            preview.IsTimeStopped = true;
            preview.EnterLobby();
            return ReadAll();
        }

        Dictionary<string, HashSet<string>> ReadAll() =>
            popups.ToDictionary(static popup => popup, popup => ReadPages(popup).SelectMany(static page => page.Lines).ToHashSet());
    }

    private IEnumerable<ScreenReading> ReadPages(string popup)
    {
        if (TryOpen(popup) is not { } screen)
            yield break;
        foreach (var _ in TakesKeys(screen) ? preview.TurnPages(screen) : [""])
            yield return ReadAtRest(preview, screen);
        Close(preview, screen);
        ObjectPoolManager.Bankrupt();
    }

    /// <summary>Waits until nothing is on its way and nothing changes any more.</summary>
    public static ScreenReading ReadAtRest(Preview preview, GameObject screen)
    {
        var last = ScreenReading.Of(screen);
        for (var glances = 0; glances < LongestRest || IsAsking() && glances < LongestQuestion; glances++)
        {
            preview.Wait(Glance);
            preview.Test.Await(static () => !TextureManager.Get().HasRoutines, "the pictures from the web were there");
            var now = ScreenReading.Of(screen);
            if (glances >= ShortestRest && now.IsAtRestSince(last) && !IsBusy(screen) && !IsAsking())
                return now;
            last = now;
        }
        return last;
    }

    private static bool IsAsking() => WorldClient.Get().isAsking || EdgeClient.Get().isAsking;

    /// <summary>
    /// Turns the lobby to the person and all menus, as each start does. What the player looks at there is the player's choice.
    /// </summary>
    private static void FaceMenus()
    {
        Scene_NewLobby.instance?.ShowUnit(isHuman: true);
        Scene_NewLobby.instance?.ChangeMainOrCapture(showMain: true);
        Scene_NewLobby.instance?.Main_Manager.RightMenu.RefreshTabMenu(value: true, duration: 0);
        Scene_Lobby.instance?.ShowUnit(isHuman: true);
        Scene_Lobby.instance?.ChangeMainOrCapture(showMain: true);
    }

    /// <summary>
    /// A text that is gone for a player who comes back. Clocks go on, and only a player whom a scene of a story has brought there sees who
    /// was there.
    /// </summary>
    private static bool IsOldText(string change) =>
        change.StartsWith('-') && change.Split('"', 2) is [_, var text] && text.Any(char.IsLetter);

    private static bool IsMove(string change) => change.StartsWith('~');

    private static string PlaceOf(Opener opener) => $"{opener.Scene} {opener.Mode} {(opener.NeedsWeb ? "with the web" : "")}".Trim();

    /// <summary>A routine may bring something yet, such as a wheel of fortune that still turns.</summary>
    public static bool IsBusy(GameObject screen) =>
        screen.GetComponentsInChildren<Component>().Exists(static part => part.HasRoutines || part is HorizontalSpinner { spinning: true });

    private List<string> ListPages(string popup)
    {
        var screen = Open(popup);
        var pages = TakesKeys(screen) ? preview.TurnPages(screen).ToList() : [];
        Close(preview, screen);
        return pages;
    }

    /// <param name="page">How many tabs are turned before it happens.</param>
    private List<string> Compare(string popup, int page, Action<Preview> push)
    {
        var size = preview.WindowSize;
        StopTime(true); // what the server does not tell of, such as guests in other rooms, nobody can follow
        var screen = Open(popup);
        try
        {
            foreach (var _ in preview.TurnPages(screen).Take(page + 1)) { }
            push(preview);
            var open = ReadAtRest(preview, screen);
            if (!IsOpen(screen))
                return []; // there is nothing left that it could show
            var choices = new Choices(screen);
            Close(preview, screen);
            ObjectPoolManager.Bankrupt(); // what is parked remembers

            if (TryOpen(popup) is not { } fresh)
                return [$"- {popup}: open, although nobody can open it any more"];
            screen = fresh;
            choices.RepeatOn(screen, preview.Settle);
            return [.. open.ChangesTo(ReadAtRest(preview, screen), withPlaces: true)];
        }
        finally
        {
            preview.WindowSize = size;
            Close(preview, screen);
            StopTime(false);
        }
    }

    /// <summary>Opens a popup; null when the player cannot do so any more, as what it shows is sold or left.</summary>
    public GameObject? TryOpen(string popup)
    {
        try
        {
            return Open(popup);
        }
        catch (Exception exception) when (exception is not OutOfMemoryException)
        {
            return null;
        }
    }

    private GameObject Open(string popup)
    {
        var screen = preview.Open(popup);
        preview.Settle();
        return screen;
    }

    private void StopTime(bool isStopped) => preview.IsTimeStopped = isStopped;

    /// <summary>Closes a screen with all that lies over the scene, also what would rather ask first.</summary>
    public static void Close(Preview preview, GameObject screen)
    {
        preview.Close(screen);
        CloseAll(preview);
    }

    public static void CloseAll(Preview preview)
    {
        foreach (var layer in preview.Host.Objects.FindAll<IKeyLayer>().Where(static layer => layer.TakesKeys))
            preview.Close(layer.GameObject);
        preview.Wait(0.3f);
    }

    /// <summary>
    /// The player can do something on the screen. One that is only read in passing says what it was given, and goes by itself.
    /// </summary>
    private static bool TakesKeys(GameObject screen) => screen.IsAlive && screen.GetComponent<IKeyLayer>() is { TakesKeys: true };

    public static bool IsOpen(GameObject screen) =>
        screen.IsAlive && (screen.GetComponent<UIPopup_Base>() is not { } pooled || GameManager.Get().IsOpen(pooled));
}
