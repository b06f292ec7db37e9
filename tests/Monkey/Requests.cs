using System.Diagnostics;
using System.Reflection;
using Hubbub.Testing;

namespace Hubbub.Monkey;

/// <summary>
/// The command that lets every request end in every way. It presses all that can be pressed on each screen and on what that brings up,
/// finds out which code asked the server, and looks whether the player is told of a failure and gets away from it.
/// </summary>
internal sealed class Requests
{
    /// <summary>A tab, a row and a button; more only lead to what another screen shows, too.</summary>
    private const int MaxClicks = 3;

    private const int MaxWays = 150,
        MaxAlike = 3;

    /// <summary>In seconds, longer than the client waits for two replies, one after the other.</summary>
    private const float LongestWait = 35;

    /// <summary>What no player can reach, and why.</summary>
    private static readonly Dictionary<string, string> OutOfReach = new()
    {
        ["ChatManager.CloseChat"] = "no screen closes a chat",
        ["Tab_Rooms_Cell_VideoAD.Watch"] = "that list never has a video to watch",
    };

    /// <summary>What may fail without a word, and what the player sees instead.</summary>
    private static readonly Dictionary<string, string> Quiet = new()
    {
        ["MyPlayerUnit.AskToTransform"] = "the gauge still full; the next press asks again",
        ["MyPlayer.UpdatePremiumTier"] = "the tier that was known last",
        ["Panel_Timer.FindClan"] = "no number of members",
        ["Panel_Inventory_Bag.Drop"] = "the thing still in the bag",
        ["ChatManager.RequestChatList"] = "the chats that were known last",
        ["Popup_SoulExchange.RequestExchageProperty"] = "the terms that were known last; it asks again by itself",
        ["TouchObjectLoadingHitMark.Ask"] = "that nothing begins; the next touch asks again",
        ["WorldTerrain.Request"] = "the block that was there before",
    };

    /// <summary>What brings nothing new into sight, and what the player sees instead.</summary>
    private static readonly Dictionary<string, string> Evident = new()
    {
        ["ClanRequests.Change"] = "the list without who asked to join",
        ["Popup_ClanPlayerMenu.Change"] = "the list without the member, or the crown elsewhere",
        ["FriendManager.RemoveFriend"] = "the list without the friend",
        ["MyPlayer.SendUseCashItem"] = "that it was worn already",
        ["Popup_CraftInfo.OnOK"] = "the workbench behind the question",
        ["Popup_PlayerInfo.Delete"] = "the guestbook without the entry",
        ["Popup_Slot.SelectSlot"] = "what the player is now",
    };

    /// <summary>What the server does although its reply is withheld, so that nothing is left to type.</summary>
    private static readonly string[] DoneAnyway = ["Popup_CreateClan.OnClickToOK"];

    private static readonly string[] Dialogs = [nameof(Popup_Alert), nameof(Popup_Input), nameof(Popup_Select)];

    private readonly Dictionary<string, int> _known = [];
    private readonly HashSet<string> _reached = [];

    private readonly HashSet<Question> _granted = [];

    /// <summary>Callers whose failures were tried; one that sends what was typed may do so for several dialogs.</summary>
    private readonly HashSet<string> _judged = [];

    private readonly HashSet<string> _faults = [];

    /// <param name="popups">None for all.</param>
    public static int TryAll(string[] popups)
    {
        if (typeof(GameManager).Assembly.GetCustomAttribute<DebuggableAttribute>() is not { IsJITOptimizerDisabled: true })
        {
            Console.Error.WriteLine("An optimized game does not tell which operation asks. Build it without '-c Release'.");
            return 2;
        }
        var requests = new Requests();
        foreach (var site in RequestSite.All.Where(each => popups.Length == 0 || popups.Contains(each.Popup ?? each.Scene)))
            requests.Try(site);
        var all = CallersInCode();
        Console.WriteLine($"{requests._faults.Count} faults; {requests._reached.Count} of {all.Count} callers were reached.");
        if (popups.Length > 0)
            Console.WriteLine($"Reached: {string.Join(", ", requests._reached.Order())}");
        else
            foreach (var caller in all.Except(requests._reached))
                Console.WriteLine($"Not reached: {caller}{(OutOfReach.TryGetValue(caller, out var reason) ? $", as {reason}" : "")}");
        return requests._faults.Count > 0 ? 1 : 0;
    }

    /// <summary>Every operation of the game that asks a server, as "Class.Operation".</summary>
    private static List<string> CallersInCode() =>
        [
            .. TypeUses
                .CallersOf(typeof(GameManager).Assembly, Question.IsAsk)
                .Where(static caller => !Question.IsAsk(caller))
                .Select(Question.NameOf)
                .Distinct()
                .Order(),
        ];

    private void Try(RequestSite site)
    {
        var client = new Asker(site);
        var ways = new Queue<Target[]>([
            [],
        ]);
        var seen = new HashSet<Target>();
        for (var tried = 0; tried < MaxWays && ways.TryDequeue(out var way); tried++)
        {
            if (!Go(way))
                continue;
            if (way.Length < MaxClicks)
                foreach (var target in client.NewTargets.Where(target => IsWorthATry(site, way, target, seen)))
                    ways.Enqueue([.. way, target]);
            foreach (var question in client.Asked.Where(each => client.CountChanges(each) > 1).ToArray())
                Fault(site, $"{question} by {way[^1].Name}: a second press sends it again");
            JudgeSuccess(client, way);
            foreach (
                var question in client
                    .Asked.Where(each => _judged.Add(client.Carriers.Contains(each) ? $"{each} by {way.LastOrDefault()}" : each.Caller))
                    .ToArray()
            )
            foreach (var ending in (Ending[])[Ending.Refusal, Ending.Silence, Ending.Lateness])
                if (Go(way, question, ending))
                    JudgeFailure(client, $"{question}, {ending}, by {(way.Length > 0 ? way[^1].Name : "opening")}", question, ending);
        }
        client.Dispose();

        // What was bought or opened before may lie in the way.
        bool Go(Target[] way, Question? failing = null, Ending ending = Ending.Success)
        {
            if (!client.IsAstray && client.Go(way, failing, ending))
                return true;
            client.Dispose();
            client = new Asker(site);
            return client.Go(way, failing, ending);
        }
    }

    /// <summary>
    /// Rows of a list are alike, and so is what many screens lead to. What a dialog asks depends on what has opened it. The scene behind a
    /// popup has a site of its own.
    /// </summary>
    /// <param name="seen">On the site's own screen.</param>
    private bool IsWorthATry(RequestSite site, Target[] way, Target target, HashSet<Target> seen)
    {
        if (site.Popup != null && target.IsOn(null) || target.IsOn(site.Popup) && !seen.Add(target))
            return false;
        var words = target.Name.EndsWith("/Button", StringComparison.OrdinalIgnoreCase) ? target.Words : ""; // it has no name of its own
        var isSpecial = site.Prepare != null || site.Open != null || target.IsOn(site.Popup);
        var key =
            $"{(isSpecial ? site.GetHashCode() : 0)} {(Dialogs.Any(target.IsOn) ? way.LastOrDefault()?.Name : "")} {target.Name} {words}";
        _known[key] = _known.GetValueOrDefault(key) + 1;
        return _known[key] <= MaxAlike;
    }

    /// <summary>Who has changed something sees it, or reads that it is done.</summary>
    private void JudgeSuccess(Asker client, Target[] way)
    {
        _reached.UnionWith(client.Asked.Select(static each => each.Caller));
        var changes = client.Asked.Where(each => client.CountChanges(each) > 0 && _granted.Add(each)).ToList();
        if (way.Length == 0 || changes.Count == 0 || client.IsAstray || client.Seen.HasCome)
            return;
        if (changes.TrueForAll(static each => Evident.ContainsKey(each.Caller)))
            return;
        var seen = client.Seen.HasGone ? "something only goes away" : "nothing changes in sight";
        Fault(client.Site, $"{string.Join(", ", changes)}, Success, by {way[^1].Name}: {seen}");
    }

    private void JudgeFailure(Asker client, string what, Question question, Ending ending)
    {
        client.Wait(ending == Ending.Refusal ? 1 : LongestWait);
        if (client.IsAstray || !client.HasFailed || !client.Asked.Contains(question))
            return;
        if (!client.HasNewWords() && !Quiet.ContainsKey(question.Caller))
            Fault(client.Site, $"{what}: no word for the player");
        if (client.Carriers.Contains(question) && client.HasLostWords && !DoneAnyway.Contains(question.Caller))
            Fault(client.Site, $"{what}: what was typed is lost");
        if (GameManager.Get().IsLoadingShown)
            Fault(client.Site, $"{what}: the cover stays");
        if (!client.HasWayOut())
            Fault(client.Site, $"{what}: no way out by Escape");
    }

    private void Fault(RequestSite site, string text)
    {
        if (_faults.Add(text))
            Console.WriteLine($"{text}\n  repeated by: requests {site.Popup ?? site.Scene}");
    }
}
