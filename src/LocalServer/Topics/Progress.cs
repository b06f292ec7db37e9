using network;

namespace Hubbub.LocalServer.Topics;

/// <summary>How far players have come in stages and stories. No match can be won here yet, so everybody is at the beginning.</summary>
internal static class Progress
{
    public static void AddTo(Router router)
    {
        router.On<GetGreatEscapeInfo>(Place.World, (session, _) => session.Reply(new GetGreatEscapeInfo.Result()));
        router.On<GetStoryModeInfo>(Place.World, (session, _) => session.Reply(new GetStoryModeInfo.Result()));
    }
}
