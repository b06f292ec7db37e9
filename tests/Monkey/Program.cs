using Hubbub.Monkey;

switch (args)
{
    case ["screens", .. var popups]:
        return FreshScreens.CompareAll(popups);
    case ["requests", .. var popups]:
        return Requests.TryAll(popups);
    default:
        return RandomPlay.Run(args);
}
