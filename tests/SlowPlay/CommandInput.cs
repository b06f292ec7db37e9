/*
 * Turns one text command into input events or direct changes to the game, and steps the game so
 * that they take effect. Do splits the command, picks a case by its words and hands events to
 * Post, which goes to the game's own input or, with a Desk, to the real keyboard and mouse. Game
 * time passes in Step and StepSeconds, so a posted event needs a step after it. Small helpers such
 * as Hold, Drag and Slide fix the order of events and steps. What cannot be understood ends in a
 * CommandLineException.
 */
using System.Globalization;
using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Maths;
using Hubbub.Game.PlayerGames;
using SkiaSharp;

namespace Hubbub.SlowPlay;

/// <summary>Does what a line of commands says. Only that moves the game on.</summary>
internal sealed class CommandInput
{
    public const string Help = """
        One line of commands, with ";" between them. Points are those of the picture: from the left, from the top.
          shot FILE.png                     a picture of this moment
          film FILE.png SECONDS COUNT       so many pictures in one, while the time passes
          wait SECONDS
          hold KEY[+KEY...] SECONDS         such as: hold W+Space 0.5
          press KEY                         a short touch; down KEY and up KEY for a longer one
          look RIGHT DOWN                   moves the caught mouse by so many pixels
          click [X Y]                       the left button; fire SECONDS holds it down
          choose NAME                       clicks what has that name or says that text, such as: choose Play now
          aim SECONDS                       the right button
          point X Y                         moves the free mouse; drag X Y X Y
          wheel NOTCHES
          tap X Y                           a short touch of a finger; so is: tap NAME
          finger N X Y                      puts finger N there, or moves it there; lift N takes it away
          put X Y Z DEGREES [DOWN]          the player's unit there, looking that way
          type TEXT
          read                              all that can be read now
          cut                               the connections to the server are lost
          line MILLISECONDS                 what the way to the server and back takes from now on, a sixth more or less
          kill                              the game is gone; back starts it again
        """;

    /// <summary>
    /// A look, drag or slide is spread over this many frames, so the game sees a movement and not
    /// one jump.
    /// </summary>
    private const int ShiftFrames = 8;
    private const int FilmWidth = 1600;

    /// <summary>A window shows two frames a second: without a graphics card, drawing takes far longer than all the rest.</summary>
    private const int FramesInPicture = 30;

    private readonly Preview _preview;
    /// <summary>
    /// Null means that input goes straight to the game; only then do fingers and kill work.
    /// </summary>
    private readonly Desk? _desk;
    private int _frames;

    /// <param name="desk">Where the window and its devices are; without one, the game gets its input directly.</param>
    public CommandInput(Preview preview, Desk? desk)
    {
        (_preview, _desk) = (preview, desk);
        // Steps 30, 60 and 90 are drawn and those between are skipped, until Picture sets the
        // count back.
        preview.Test.Stepping += _ => preview.Host.Renderer.SkipsFrames = ++_frames % FramesInPicture != 0;
    }

    private InputState Input => _preview.Host.Input;

    private Action<InputEvent> Post => _desk == null ? Input.Post : _desk.Post;

    /// <summary>
    /// Expects a command without spaces before its first word, as choose, tap and type cut that
    /// word off by its length and keep the spaces inside the rest. The cases are tried from the
    /// top, so a guard that fails passes the command on to a later case or to the error.
    /// </summary>
    public void Do(string command)
    {
        using var _ = _preview.Host.Enter();
        var words = command.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // After kill there is no host to play on, so anything but back is refused before a case
        // can touch it.
        if (_preview.IsClosed && words is not ["back"])
            throw new CommandLineException("This game is gone. 'back' starts it again.");
        switch (words)
        {
            case ["shot", var file]:
                using (var picture = Picture())
                    Save(picture, file);
                break;
            case ["film", var file, var seconds, var count]:
                Film(file, Number(seconds), (int)Number(count));
                break;
            case ["wait", var seconds]:
                _preview.Test.StepSeconds(Number(seconds));
                break;
            case ["hold", var names, var seconds]:
                // The names are all looked up first, so a wrong one presses nothing. The keys then
                // go down before time passes and come up after it, so W+Space is held as one.
                var keys = Array.ConvertAll(names.Split('+'), KeyOf);
                Array.ForEach(keys, key => Post(Down(key)));
                _preview.Test.StepSeconds(Number(seconds));
                Array.ForEach(keys, key => Post(InputEvent.KeyUp(key)));
                _preview.Test.Step();
                break;
            case ["press", var name]:
                Hold(Down(KeyOf(name)), InputEvent.KeyUp(KeyOf(name)));
                break;
            case ["down", var name]:
                Post(InputEvent.KeyDown(KeyOf(name)));
                _preview.Test.Step(3); // the pointer is free a frame after its key
                break;
            case ["up", var name]:
                Post(InputEvent.KeyUp(KeyOf(name)));
                _preview.Test.Step();
                break;
            case ["look", var right, var down]:
                for (var i = 0; i < ShiftFrames; i++)
                {
                    // The engine counts upwards and the command downwards, hence the minus. With
                    // look 80 40 each of the 8 frames gets (10, -5).
                    Post(InputEvent.MouseShift(new Vector2(Number(right), -Number(down)) / ShiftFrames));
                    _preview.Test.Step();
                }
                break;
            case ["click"]:
                Hold(InputEvent.MouseDown(Input.MousePosition), InputEvent.MouseUp(Input.MousePosition));
                break;
            case ["click", var x, var y]:
                Click(Point(x, y));
                break;
            case ["choose", ..]:
                Click(Preview.MiddleOf(_preview.Find(command["choose".Length..].Trim())));
                break;
            case ["fire", var seconds]:
                Hold(InputEvent.MouseDown(Input.MousePosition), InputEvent.MouseUp(Input.MousePosition), Number(seconds));
                break;
            case ["aim", var seconds]:
                Hold(
                    InputEvent.MouseDown(Input.MousePosition, MouseButton.Right),
                    InputEvent.MouseUp(Input.MousePosition, MouseButton.Right),
                    Number(seconds)
                );
                break;
            case ["point", var x, var y]:
                Post(InputEvent.MouseMove(Point(x, y)));
                _preview.Test.Step();
                break;
            case ["drag", var x, var y, var toX, var toY]:
                Drag(Point(x, y), Point(toX, toY));
                break;
            // Two words of which the first starts with a digit are a point; tap Play now also has
            // two words, but goes on to the search by name below.
            case ["tap", var x, var y] when char.IsAsciiDigit(x[0]):
                Tap(Point(x, y));
                break;
            case ["tap", ..]:
                Tap(Preview.MiddleOf(_preview.Find(command["tap".Length..].Trim())));
                break;
            case ["finger", var finger, var x, var y]:
                Slide((int)Number(finger), Point(x, y));
                break;
            case ["lift", var finger]:
                var lifted = (int)Number(finger);
                Post(InputEvent.TouchUp(lifted, At(lifted)));
                _preview.Test.Step();
                break;
            case ["wheel", var notches]:
                Post(InputEvent.Wheel(Number(notches)));
                _preview.Test.Step();
                break;
            case ["put", var x, var y, var z, var degrees]:
                Put(new Vector3(Number(x), Number(y), Number(z)), Number(degrees));
                break;
            case ["put", var x, var y, var z, var degrees, var down]:
                Put(new Vector3(Number(x), Number(y), Number(z)), Number(degrees), Number(down));
                break;
            case ["type", ..]:
                Post(InputEvent.Typed(command["type".Length..].Trim()));
                _preview.Test.Step();
                break;
            case ["read"]:
                Console.WriteLine(string.Join(" | ", Proofreader.WordsOn(_preview.Host)));
                break;
            case ["cut"]:
                _preview.Server.Network.Break();
                break;
            case ["line", var milliseconds]:
                var there = Number(milliseconds) / 2000;
                (_preview.Server.Network.Delay, _preview.Server.Network.Jitter) = (there * 5 / 6, there / 3);
                break;
            case ["kill"] when _desk == null:
                _preview.Host.Dispose();
                break;
            case ["back"] when _preview.IsClosed:
                _preview.Restart();
                // The host entered at the top of Do is the closed one, so the one that is there
                // after Restart is entered for the change of scene.
                using (_preview.Host.Enter())
                    _preview.Enter(Scenes.Login);
                break;
            default:
                throw new CommandLineException($"There is no command '{command}'.\n{Help}");
        }
    }

    /// <summary>
    /// Works on Scene_World if it is there, else on the player's unit in the match, and fails
    /// without either. In a match zero degrees looks along +Z. Without down the camera keeps its
    /// present tilt.
    /// </summary>
    private void Put(Vector3 place, float degrees, float? down = null)
    {
        if (Scene_World.Get() is { } world)
        {
            world.myPlayerUnit.Transform.Position = place;
            world.orbit.SetView(degrees, down ?? world.orbit.rotationXAxis);
            _preview.Test.StepSeconds(0.3f);
            return;
        }
        var me = MyPlayerUnit.Get() ?? throw new CommandLineException("There is no match yet.");
        me.ClearState(place, Vector3.Transform(Vector3.UnitZ, Rotation.FromEuler(0, degrees, 0)));
        Match.Scene!.observeCamera!.SetView(degrees, down ?? Match.Scene.observeCamera.rotationXAxis);
        _preview.Test.StepSeconds(0.3f);
    }

    private void Click(Vector2 at)
    {
        Post(InputEvent.MouseMove(at));
        Hold(InputEvent.MouseDown(at), InputEvent.MouseUp(at));
    }

    private void Tap(Vector2 at) => Hold(InputEvent.TouchDown(9, at), InputEvent.TouchUp(9, at), 0.08f);

    /// <summary>
    /// A finger that is not down gives (0, 0).
    /// </summary>
    private Vector2 At(int finger) => Input.TryGetTouch(finger, out var touch) ? touch.Position : default;

    /// <summary>A finger that is down already slides there.</summary>
    private void Slide(int finger, Vector2 to)
    {
        if (!Input.TryGetTouch(finger, out var touch))
        {
            Post(InputEvent.TouchDown(finger, to));
            _preview.Test.Step();
            return;
        }
        for (var i = 1; i <= ShiftFrames; i++)
        {
            // Counts from 1 to 8 of 8, so the last move lands exactly on the target.
            Post(InputEvent.TouchMove(finger, Vector2.Lerp(touch.Position, to, (float)i / ShiftFrames)));
            _preview.Test.Step();
        }
    }

    /// <summary>
    /// Time has to pass between press and release, or the game would get both at once; the last
    /// step lets it see the release.
    /// </summary>
    private void Hold(InputEvent press, InputEvent release, float seconds = 0.02f)
    {
        Post(press);
        _preview.Test.StepSeconds(seconds);
        Post(release);
        _preview.Test.Step();
    }

    private void Drag(Vector2 from, Vector2 to)
    {
        Post(InputEvent.MouseMove(from));
        Post(InputEvent.MouseDown(from));
        for (var i = 1; i <= ShiftFrames; i++)
        {
            // Stepping before each move lets the game see the press at the start point first, and
            // then one move a frame. The step after the loop does the same for the last move,
            // before the button comes up.
            _preview.Test.Step();
            Post(InputEvent.MouseMove(Vector2.Lerp(from, to, (float)i / ShiftFrames)));
        }
        _preview.Test.Step();
        Post(InputEvent.MouseUp(to));
        _preview.Test.Step();
    }

    private void Film(string file, float seconds, int count)
    {
        var size = _preview.Host.Display.Size;
        // The smallest square grid that holds count pictures, with empty rows left off below. Five
        // pictures give 3 columns and 2 rows; at 1280 by 720 each is 533 by 299, so the film is
        // 1599 by 598.
        var columns = (int)MathF.Ceiling(MathF.Sqrt(count));
        var width = FilmWidth / columns;
        var height = width * size.Height / size.Width;
        using var surface = SKSurface.Create(new SKImageInfo(width * columns, height * ((count + columns - 1) / columns)));
        for (var i = 0; i < count; i++)
        {
            // Time passes before each picture, so the first one shows the end of the first part.
            // Picture adds a step of its own.
            _preview.Test.StepSeconds(seconds / count);
            using var picture = Picture();
            var at = SKRect.Create(i % columns * width, i / columns * height, width, height);
            surface.Canvas.DrawImage(picture, at, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        }
        using var film = surface.Snapshot();
        Save(film, file);
    }

    /// <summary>
    /// The caller owns the image and has to dispose it.
    /// </summary>
    private SKImage Picture()
    {
        // The next step raises this to 0, which is a multiple of 30, so that step is drawn.
        _frames = -1; // shown for certain
        _preview.Test.Step(); // a frame without time would stop a unit that runs or falls
        return _desk == null ? _preview.Host.Renderer.CapturePicture() : _desk.Look();
    }

    private static void Save(SKImage picture, string file)
    {
        using var png = picture.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, png.ToArray());
    }

    /// <summary>
    /// Commands count from the top, the engine from the bottom: at height 720 a y of 100 becomes
    /// 620.
    /// </summary>
    private Vector2 Point(string x, string y) => new(Number(x), _preview.Host.Display.Size.Height - Number(y));

    /// <summary>
    /// Takes a point as the decimal sign in any locale, and refuses NaN and infinity, which would
    /// parse as numbers.
    /// </summary>
    private static float Number(string word) =>
        float.TryParse(word, CultureInfo.InvariantCulture, out var number) && float.IsFinite(number)
            ? number
            : throw new CommandLineException($"'{word}' is no number.");

    /// <summary>
    /// After down LeftAlt, press Return gives Return with Alt, as LeftAlt is held by then.
    /// </summary>
    private InputEvent Down(Key key) =>
        InputEvent.KeyDown(key, _preview.Host.Input.IsHeld(Key.LeftAlt) ? KeyModifiers.Alt : KeyModifiers.None);

    /// <summary>
    /// A single digit gets the prefix Digit, as the enum parser would take a bare 1 for the member
    /// with that value. Upper and lower case are alike.
    /// </summary>
    private static Key KeyOf(string name) =>
        Enum.TryParse<Key>(name.Length == 1 && char.IsAsciiDigit(name[0]) ? $"Digit{name}" : name, ignoreCase: true, out var key)
            ? key
            : throw new CommandLineException($"There is no key '{name}'. There are: {string.Join(", ", Enum.GetNames<Key>())}");
}
