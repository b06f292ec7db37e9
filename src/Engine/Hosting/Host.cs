using System.Diagnostics;
using Hubbub.Engine.Animation;
using Hubbub.Engine.Assets;
using Hubbub.Engine.Audio;
using Hubbub.Engine.Input;
using Hubbub.Engine.Physics;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.Services;
using Hubbub.Engine.Templates;
using Hubbub.Engine.Tweens;
using Hubbub.Engine.UI;

namespace Hubbub.Engine.Hosting;

/// <summary>
/// One running game: everything that lives in it and the order in which a frame touches it.
/// A desktop window, an offscreen picture and a headless test are the same host with another
/// <see cref="IDisplay"/>; several hosts can live in one process and see nothing of each other.
/// </summary>
public sealed partial class Host : IDisposable
{
    /// <summary>A frame that took longer (a breakpoint, a sleeping laptop) counts as this long.</summary>
    private const float LongestFrame = 0.25f;

    private static readonly TimeSpan LongestBeforeDrawing = TimeSpan.FromMilliseconds(6);

    private readonly CancellationTokenSource _lifetime = new();
    private bool _isHeldUp;

    public Host(HostOptions? options = null)
    {
        Options = options ?? new HostOptions();
        _ownerThread = Environment.CurrentManagedThreadId;
        using var _ = Enter();

        Random = Options.Seed is { } seed ? new Random(seed) : new Random();
        Clock = new Clock();
        Log = new LogBook(Options.LogSink);
        Dispatcher = new Dispatcher(this);
        Chores = new Chores(Clock);
        Content = new ContentLibrary(Options.ContentRoots);
        Preferences = new PreferenceStore(Options.DataFolder, Dispatcher);
        Display = Options.Display ?? new HeadlessDisplay(Options.Size);
        Desktop = Options.Desktop ?? new HeadlessDesktop();
        Input = new InputState();
        Objects = new ObjectWorld(this);
        Routines = new RoutineRunner();
        Templates = new TemplateLibrary(Content, Options.ComponentAssemblies);
        Sprites = new SpriteLibrary(Content, Templates.Values);
        Texts = new Texts(this);
        Scenes = new SceneManager(this);
        Physics = new PhysicsWorld();
        Tweens = new TweenRunner(Clock);
        Animators = new AnimatorRunner(Content, Templates, Clock);
        Audio = new AudioSystem(this);
        Interface = new InterfaceSystem(this);
        Renderer = new Renderer(this);
        Sprites.Add(name => Renderer.Pictures.Get(name));
    }

    public HostOptions Options { get; }

    /// <summary>The one source of chance for what the game shows, so that the same seed and the same input give the same run.</summary>
    public Random Random { get; }

    public Clock Clock { get; }
    public LogBook Log { get; }
    public Dispatcher Dispatcher { get; }
    public ContentLibrary Content { get; }
    public PreferenceStore Preferences { get; }
    public IDisplay Display { get; }
    public IDesktop Desktop { get; }
    public InputState Input { get; }
    public ObjectWorld Objects { get; }
    public RoutineRunner Routines { get; }
    public TemplateLibrary Templates { get; }
    public SpriteLibrary Sprites { get; }
    public Texts Texts { get; }
    public SceneManager Scenes { get; }
    public PhysicsWorld Physics { get; }
    public TweenRunner Tweens { get; }
    public AnimatorRunner Animators { get; }
    public AudioSystem Audio { get; }
    public InterfaceSystem Interface { get; }
    public Renderer Renderer { get; }
    internal Chores Chores { get; }

    /// <summary>Cancelled when the host ends, and with it the work that other threads do for it.</summary>
    public CancellationToken Lifetime => _lifetime.Token;

    /// <summary>True once the player or the game asked to leave; the loop that steps the host then ends.</summary>
    public bool IsQuitting { get; private set; }

    /// <summary>Somebody watches each frame as it comes. In virtual time the machine's haste must change nothing.</summary>
    internal bool RunsInRealTime { get; set; }

    /// <summary>It shows a menu that nobody has touched for a while, and has nothing left to prepare: a long frame would not be noticed.</summary>
    public bool IsLeftAlone => Renderer.IsLeftAlone && Chores.AreDone;

    /// <summary>None while nobody looks at them.</summary>
    internal FrameTimes? Times { get; set; }

    /// <summary>Before each frame, with its length: for what lives outside the host and keeps time with it, like a test's server.</summary>
    public event Action<float>? Stepping;

    /// <summary>
    /// Runs one frame of <paramref name="seconds"/>. Screens rely on this order; see ARCHITECTURE.md. A fault in any of the stages is
    /// logged, and the frame goes on.
    /// </summary>
    public void Step(float seconds)
    {
        Stepping?.Invoke(seconds);
        using var _ = Enter();
        var start = Stopwatch.GetTimestamp();
        Times?.Begin(start);
        Clock.RealDelta = seconds;
        Clock.Advance(Math.Clamp(seconds, 0, LongestFrame));

        Input.IsPointerCaught = Display.CatchPointer(Input.WantsPointer && Input.HasFocus);
        Display.CollectEvents(Input);
        Input.BeginFrame();
        FollowWindow();
        Guarded.Run(static ui => ui.DispatchPointers(), Interface);
        Times?.End(FrameStage.Input);

        while (Clock.TakeFixedStep())
        {
            Objects.RunFixedUpdates();
            Guarded.Run(static host => host.Physics.Step(host.Clock.FixedDelta), this);
        }

        Times?.End(FrameStage.Physics);
        Objects.RunStarts();
        Objects.RunUpdates();
        Times?.End(FrameStage.Updates);

        Routines.Run();
        Tweens.Run();
        Animators.Run();
        Times?.End(FrameStage.Motion);

        Objects.RunLateUpdates();
        Times?.End(FrameStage.LateUpdates);

        Dispatcher.Run();
        var hasMuchToDraw = _isHeldUp;
        var isHeldUp = IsHeldUp(start);
        if (!isHeldUp)
            Chores.Run(RunsInRealTime ? start : null, hasMuchToDraw);
        Guarded.Run(static audio => audio.Update(), Audio);
        Times?.End(FrameStage.Chores);
        Guarded.Run(static ui => ui.Layout(), Interface);
        Times?.End(FrameStage.Layout);
        if (!isHeldUp)
            Guarded.Run(static renderer => renderer.Draw(), Renderer);
        Times?.End(FrameStage.Drawing);

        Routines.RunEndOfFrame();
        Scenes.ApplyPending();
        Objects.Sweep();
        Input.EndFrame();
        Times?.End(FrameStage.End);
    }

    /// <summary>
    /// Making a scene or a window is enough for one frame: chores and drawing are left to the next. Where all frames take that long, only
    /// the first leaves them.
    /// </summary>
    private bool IsHeldUp(long frameStart)
    {
        if (!RunsInRealTime)
            return false;
        var wasHeldUp = _isHeldUp;
        _isHeldUp = Stopwatch.GetElapsedTime(frameStart) > LongestBeforeDrawing;
        return _isHeldUp && !wasHeldUp;
    }

    /// <summary>For what only saves time later: it waits for a frame with little else to do.</summary>
    public void RunInSpareTime(Action chore) => Chores.AddForSpareTime(chore);

    /// <summary>Paints in spare time what a window shows that waits to be opened.</summary>
    public void Rehearse(GameObject window) => Renderer.Rehearsal.Add(window);

    /// <summary>
    /// Left alone, the collector lets several old scenes gather, also on the graphics card, and takes up what loading has left while the player
    /// does something. This takes as long as two frames, and is meant for when a cover lies over the new scene.
    /// </summary>
    public void CollectGarbage()
    {
        if (RunsInRealTime)
            GC.Collect();
    }

    /// <summary>
    /// Getting a scene ready leaves heaps that are larger than they need be from then on. This takes as long as a few frames, and is meant
    /// for when the host <see cref="IsLeftAlone"/>.
    /// </summary>
    public void GiveBackMemory()
    {
        Renderer.Rest();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        GC.WaitForPendingFinalizers(); // they free what lies outside of .NET's heap
        Renderer.Device?.Rest();
        NativeHeap.Trim();
    }

    /// <summary>Asks the loop that steps this host to end, after telling every component.</summary>
    public void Quit()
    {
        if (IsQuitting)
            return;
        IsQuitting = true;
        using var _ = Enter();
        Objects.Broadcast(component => component.OnApplicationQuit());
    }

    public void Dispose()
    {
        using (Enter())
        {
            Objects.Clear();
            Physics.Dispose();
            Interface.Dispose();
            Renderer.Dispose();
            Display.Dispose();
            Preferences.Flush();
            _lifetime.Cancel();
            Audio.Dispose(); // last: while the system holds the loudspeaker up, it waits
        }
        if (_current == this)
            _current = null;
    }
}
