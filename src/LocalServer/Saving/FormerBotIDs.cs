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

    public static void Replace(SocialStore social)
    {
        foreach (var (old, id) in Renumbered)
        {
            MoveCircle(social, old, id);
            MoveMembership(social, old, id);
            foreach (var chat in social.Chats.ToArray())
                MoveChat(social, chat, old, id);
        }
    }

    private static void MoveCircle(SocialStore social, long old, long id)
    {
        if (social.Circles.Remove(old, out var former))
        {
            var own = social.CircleOf(id);
            own.Asked.UnionWith(former.Asked);
            own.Guestbook.AddRange(former.Guestbook);
        }
        foreach (var circle in social.Circles.Values)
        {
            Swap(circle.Asked, old, id);
            Swap(circle.Unread, old, id);
            foreach (var entry in circle.Guestbook.Where(entry => entry.Writer == old))
                entry.Writer = id;
        }
    }

    /// <summary>Nobody is in two clans: a bot stays where it has the higher role.</summary>
    private static void MoveMembership(SocialStore social, long old, long id)
    {
        if (social.ClanOf(old) is { } former)
        {
            var member = former.Find(old)!;
            if (social.ClanOf(id) is not { } present)
                member.ID = id;
            else if (present.Find(id) is { } twin && twin.Role < member.Role)
            {
                member.ID = id;
                Dismiss(social, present, twin);
            }
            else
                Dismiss(social, former, member);
        }
        foreach (var clan in social.Clans)
        {
            Swap(clan.Invited, old, id);
            Swap(clan.Requests, old, id);
            if (social.ClanOf(id) != null)
                clan.Requests.Remove(id);
        }
    }

    private static void Dismiss(SocialStore social, Clan clan, Clan.Membership member)
    {
        clan.Members.Remove(member);
        clan.AppointHeir();
        if (clan.Members.Count == 0)
            social.Clans.Remove(clan);
    }

    /// <summary>In a direct chat the bot is the owner, as its id is the lower one then and now.</summary>
    private static void MoveChat(SocialStore social, Chat chat, long old, long id)
    {
        for (var i = 0; i < chat.Lines.Count; i++)
            if (chat.Lines[i].SenderID == old)
                chat.Lines[i] = chat.Lines[i] with { SenderID = id };
        if (chat.Type != TChat.Type.Direct || chat.Owner != old)
            return;
        if (social.Chats.Find(other => other.Type == chat.Type && other.Owner == id && other.Other == chat.Other) is { } later)
        {
            social.Chats.Remove(later);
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
