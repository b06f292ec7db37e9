using Hubbub.Engine.Hosting;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.LocalServer.Handlers;
using network;

namespace Hubbub.Workshop;

/// <summary>
/// The command that lists what screens say to different people, for somebody who reads whether it is true: each sentence and hint with those
/// who read it, and what is off without a reason.
/// </summary>
public static class Claims
{
    private static readonly Dictionary<string, Action<Preview>> People = new()
    {
        ["leader"] = static _ => { },
        ["deputy"] = static preview => Serve(preview, ClanRole.SUB_MASTER),
        ["member"] = static preview => Serve(preview, ClanRole.NORMAL),
        ["newcomer"] = Forget,
    };

    /// <param name="places">Popups and scenes; none for all.</param>
    public static int ListAll(string[] places)
    {
        foreach (
            var site in RequestSite.All.Where(each =>
                (each.Popup != null || each is { Scene: not Scenes.Game, Open: null })
                && (places.Length == 0 || places.Contains(each.Popup ?? each.Scene))
            )
        )
            List(site);
        return 0;
    }

    private static void List(RequestSite site)
    {
        var readers = new Dictionary<string, HashSet<string>>();
        var visits = new HashSet<string>();
        foreach (var (person, become) in People)
            try
            {
                using var preview = new Preview(new HostOptions { LogSink = static _ => { } });
                become(preview);
                site.Enter(preview);
                var screen = site.Popup == null ? GameManager.Get().scene!.GameObject : preview.Open(site.Popup, site.Open);
                preview.Settle();
                foreach (var _ in preview.TurnPages(screen))
                {
                    preview.Settle();
                    foreach (var claim in Read(screen))
                    {
                        readers.TryAdd(claim, []);
                        readers[claim].Add(person);
                    }
                }
                visits.Add(person);
            }
            catch (Exception exception) when (exception is not OutOfMemoryException)
            {
                Console.WriteLine($"{site.Popup ?? site.Scene}, {person}: {exception.Message.Split('\n')[0]}");
            }
        Console.WriteLine($"{site.Popup ?? site.Scene}{(site.Prepare ?? site.Open)?.Method.Name.Insert(0, " ")}");
        foreach (var (claim, persons) in readers)
            Console.WriteLine($"  {(persons.SetEquals(visits) ? "all" : string.Join(", ", persons))}: {claim}");
    }

    private static IEnumerable<string> Read(GameObject screen)
    {
        foreach (var text in screen.GetComponentsInChildren<Text>())
            if (text.IsActiveAndEnabled && text.Text.Contains(' ', StringComparison.Ordinal))
                yield return $"\"{text.Text}\"";
        foreach (var panel in screen.GetComponentsInChildren<Panel>().Where(static panel => panel.IsActiveAndEnabled))
        {
            var words = string.Join(' ', panel.GameObject.GetComponentsInChildren<Text>().Select(static text => text.Text));
            if (panel.ShownHint != "")
                yield return $"hint of {panel.GameObject.Name} ({words}): \"{panel.ShownHint}\"";
            else if (panel is Button { CanPress: false })
                yield return $"OFF without a reason: {panel.GameObject.Name} ({words})";
        }
    }

    private static void Serve(Preview preview, int role)
    {
        var (server, player) = (preview.Server.Server, preview.Server.Player);
        var clan = server.SocialStore.ClanOf(player.ID)!;
        var heir = clan.Members.First(member => member.ID != player.ID);
        (heir.Role, clan.Find(player.ID)!.Role) = (ClanRole.MASTER, role);
        Clans.Belong(server, server.Players.Find(heir.ID)!, clan);
        Clans.Belong(server, player, clan);
    }

    /// <summary>Makes a newcomer of the player, who owns nothing but what everybody gets, and knows nobody.</summary>
    private static void Forget(Preview preview)
    {
        var (server, player) = (preview.Server.Server, preview.Server.Player);
        Clans.Retire(server, player);
        var fresh = server.Players.Create("GUEST_NEW");
        player.Bag.Clear();
        player.Bag.AddRange(fresh.Bag);
        player.Public.level = fresh.Public.level;
        foreach (var currency in (CurrencyType[])[CurrencyType.GOLD, CurrencyType.RED_SOUL, CurrencyType.STORY_POINT])
            player.Pay(currency, player.Balance(currency));
        foreach (var other in server.Players.Bots)
            server.SocialStore.CircleOf(other.ID).Asked.Remove(player.ID);
        server.SocialStore.CircleOf(player.ID).Asked.Clear();
    }
}
