/*
 * Reads the arguments, starts a game with its server, brings it to the wanted scene, and then runs
 * commands from standard input until that ends or the game quits. Each line goes to Follow, which
 * splits it at semicolons and gives each part to the CommandInput of the player or of the friend.
 * Wrong arguments end with code 2. The finally block closes the host first and the server after
 * it, whichever way the loop ends.
 */
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Hosting.Displays;
using Hubbub.Engine.Maths;
using Hubbub.SlowPlay;

// The whole game and its server, which stand still between two lines of commands: for playing with judgement but without haste.
var words = args.ToList();
// The two flags may stand anywhere and are taken out first; after that language, size, start and
// map must come in this order.
var isInWindow = words.Remove("--window");
var hasFriend = words.Remove("--friend");
string? language = null;
if (words is ["--language", var name, ..])
{
    language = name;
    words.RemoveRange(0, 2);
}
var size = new Size(1280, 720);
if (
    words is [var first, ..]
    && first.Split('x') is [var left, var right]
    && int.TryParse(left, out var width)
    && int.TryParse(right, out var height)
)
{
    size = new Size(width, height);
    words.RemoveAt(0);
}
// Filled by TryParse only when start is none of the four words.
var mode = 0;
if (
    words is not [var start, .. var rest]
    || rest.Count > 1
    || start is not ("new" or "lobby" or "rooms" or "game") && !int.TryParse(start, out mode)
)
{
    Console.Error.WriteLine(
        $"""
        SlowPlay [--window] [--friend] [--language NAME] [WIDTHxHEIGHT] START [MAP]
        START is "new" for a newcomer at the first screen, "lobby", "rooms" for the other lobby, "game" for a player-made game, the one
        of that name if one is given, or the number of a mode, on that map if one is named.
        Then it reads commands. They move the game alone, or with --window the keyboard and mouse of the X11 screen that it is on.
        With --friend a second player is there, too, whose commands begin with "b", such as: hold W 1; b press Space
        {CommandInput.Help}
        """
    );
    return 2;
}

var window = isInWindow ? new WindowDisplay("Hubbub", size) : null;
var preview = new Preview(new HostOptions { Display = window ?? (IDisplay)new CaughtDisplay(size), LogSink = Print }, language: language);
try
{
    if (start == "new")
        preview.Enter(Scenes.Login);
    else if (start == "lobby")
        preview.Enter(Scenes.Lobby);
    else if (start == "rooms")
        preview.Enter(Scenes.Rooms);
    else if (start == "game")
        preview.EnterPlayerGame(rest.FirstOrDefault());
    else
        preview.Enter(Scenes.Game, new RoomChoice(mode, rest.FirstOrDefault(), IsWaiting: true));

    var hands = new CommandInput(preview, window == null ? null : new Desk(window));
    var friend = hasFriend ? new CommandInput(BringFriend(), desk: null) : null;
    // Ready is printed before the first line and again after each, so whoever writes the commands
    // knows when they are done. Follow returns true even after a refused command, so a mistyped
    // line does not end the loop.
    do Console.WriteLine($"ready at {preview.Host.Clock.UnscaledNow:0.0} s");
    while (!preview.Host.IsQuitting && Console.ReadLine() is { } line && Follow(hands, friend, line));
    if (preview.Host.IsQuitting)
        Console.WriteLine("The game was quit."); // Escape and Return do that in the lobby
    return 0;
}
catch (CommandLineException exception) // there is no such mode or map
{
    Console.Error.WriteLine(exception.Message);
    return 2;
}
finally
{
    // The kill command may have disposed the host already.
    if (!preview.IsClosed)
        preview.Host.Dispose();
    preview.EndServer();
}

Preview BringFriend()
{
    var friend = preview.AddFriend(new HostOptions { Display = new CaughtDisplay(size), LogSink = Print });
    using var _ = friend.Host.Enter();
    if (start == "new")
        friend.Enter(Scenes.Login);
    else if (start is "lobby" or "rooms" or "game")
        friend.EnterLobby();
    else
        friend.FollowFriend();
    return friend;
}

// A command that fails drops the rest of its line, but the next line is read as usual. Without a
// friend, a command with b goes to the player and is refused as unknown.
static bool Follow(CommandInput hands, CommandInput? friend, string line)
{
    try
    {
        foreach (var command in line.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
            if (friend != null && command.StartsWith("b ", StringComparison.Ordinal))
                friend.Do(command[2..]);
            else
                hands.Do(command);
    }
    catch (Exception exception) when (exception is CommandLineException or IOException)
    {
        Console.WriteLine(exception.Message);
    }
    return true;
}

static void Print(LogEntry entry)
{
    if (entry.Level != LogLevel.Info)
        Console.WriteLine(entry);
}
