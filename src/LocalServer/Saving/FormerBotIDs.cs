using network;

namespace Hubbub.LocalServer.Saving;

/// <summary>
/// Older saves know the social bots by ids below zero. All that they had goes to the ids of today. A save may have both, when
/// it was played on in between.
/// </summary>
internal static class FormerBotIDs
{
    private static readonly Dictionary<long, long> Renumbered = new()
    {
        [-1] = BotRoster.FirstSocial,
        [-9] = BotRoster.FirstSocial,
        [-2] = BotRoster.FirstSocial + 1,
        [-3] = BotRoster.FirstSocial + 2,
        [-4] = BotRoster.FirstSocial + 3,
        [-5] = BotRoster.FirstSocial + 4,
    };

    public static void Replace(SocialStore society)
    {
        foreach (var (old, id) in Renumbered)
        {
            MoveCircle(society, old, id);
            MoveMembership(society, old, id);
            foreach (var chat in society.Chats.ToArray())
                MoveChat(society, chat, old, id);
        }
    }

    private static void MoveCircle(SocialStore society, long old, long id)
    {
        if (society.Circles.Remove(old, out var former))
        {
            var own = society.CircleOf(id);
            own.Asked.UnionWith(former.Asked);
            own.Guestbook.AddRange(former.Guestbook);
        }
        foreach (var circle in society.Circles.Values)
        {
            Swap(circle.Asked, old, id);
            Swap(circle.Unread, old, id);
            foreach (var entry in circle.Guestbook.Where(entry => entry.Writer == old))
                entry.Writer = id;
        }
    }

    /// <summary>Nobody is in two clans: a bot stays where it has the higher role.</summary>
    private static void MoveMembership(SocialStore society, long old, long id)
    {
        if (society.ClanOf(old) is { } former)
        {
            var member = former.Find(old)!;
            if (society.ClanOf(id) is not { } present)
                member.ID = id;
            else if (present.Find(id) is { } twin && twin.Role < member.Role)
            {
                member.ID = id;
                Dismiss(society, present, twin);
            }
            else
                Dismiss(society, former, member);
        }
        foreach (var clan in society.Clans)
        {
            Swap(clan.Invited, old, id);
            Swap(clan.Requests, old, id);
            if (society.ClanOf(id) != null)
                clan.Requests.Remove(id);
        }
    }

    private static void Dismiss(SocialStore society, Clan clan, Clan.Membership member)
    {
        clan.Members.Remove(member);
        clan.AppointHeir();
        if (clan.Members.Count == 0)
            society.Clans.Remove(clan);
    }

    /// <summary>In a direct chat the bot is the owner, as its id is the lower one then and now.</summary>
    private static void MoveChat(SocialStore society, Chat chat, long old, long id)
    {
        for (var i = 0; i < chat.Lines.Count; i++)
            if (chat.Lines[i].SenderID == old)
                chat.Lines[i] = chat.Lines[i] with { SenderID = id };
        if (chat.Type != TChat.Type.Direct || chat.Owner != old)
            return;
        if (society.Chats.Find(other => other.Type == chat.Type && other.Owner == id && other.Other == chat.Other) is { } later)
        {
            society.Chats.Remove(later);
            foreach (var line in later.Lines)
                chat.Add(line.SenderID, line.Sender, line.Text, line.At);
            if (!later.HasNews(chat.Other))
                chat.Read[chat.Other] = chat.LastID;
        }
        chat.Owner = id;
    }

    private static void Swap(ICollection<long> ids, long old, long id)
    {
        if (ids.Remove(old) && !ids.Contains(id))
            ids.Add(id);
    }
}
