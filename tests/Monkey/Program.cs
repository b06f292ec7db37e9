using Hubbub.Monkey;

switch (args)
{
    case ["screens", .. var popups]:
        return FreshScreens.CompareAll(popups);
    default:
        return RandomPlay.Run(args);
}
