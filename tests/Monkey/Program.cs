using System.Globalization;
using Hubbub.Monkey;

switch (args)
{
    case [.., "--help"]:
        return RandomPlay.Run([]);
    case ["screens", .. var popups]:
        return FreshScreens.CompareAll(popups);
    case ["requests", .. var popups]:
        return Requests.TryAll(popups);
    case ["siege", var seed, var messages]:
        return Siege.Run(int.Parse(seed, CultureInfo.InvariantCulture), int.Parse(messages, CultureInfo.InvariantCulture));
    default:
        return RandomPlay.Run(args);
}
