/*
 * Supplies the components that the template tests name in their XML. Their properties and fields
 * cover the kinds of value an attribute can fill: numbers, text, colours, enums, vectors, lists,
 * signals, templates and references to other objects. Dialog also records what its operations were
 * called with, so a test can tell which instance a signal reached.
 */
using System.Numerics;
using Hubbub.Engine.Maths;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Templates;

namespace Hubbub.Engine.Tests.Templates;

// Small components for the loader's tests, shaped like those of a game.

[Rectangle]
internal class Plate : Component
{
    public Color Color { get; set; }
    public float Corner { get; set; }
}

internal sealed class Label : Plate
{
    public string Text { get; set; } = "";
    public float FontSize { get; set; }
}

internal sealed class Knob : Plate
{
    public Signal Clicked { get; } = new();
    public Signal<float> Turned { get; } = new();
}

internal enum Mood
{
    Calm,
    Cheerful,
}

[Flags]
internal enum Sides
{
    None = 0,
    Left = 1,
    Right = 2,
}

internal sealed class Dialog : Plate
{
    /// <summary>
    /// An element whose id matches one of these field names is stored in it. They are nullable, so
    /// a template may do without them.
    /// </summary>
    public Label? title;
    public Knob?[] knobs = [];
    public GameObject? row;

    [Wired]
    private List<Dialog.Section> sections = [];
    public Template? Cell { get; set; }
    public Plate? Target { get; set; }
    public Mood Mood { get; set; }
    public Sides Sides { get; set; }
    public Vector2 Step { get; set; }
    public int? Limit { get; set; }
    public float[] Prices { get; set; } = [];
    public IReadOnlyList<Plate?> Pages { get; set; } = [];

    /// <summary>
    /// The tests compare a clone's calls with those of its model, so the two must not share a list.
    /// </summary>
    [RuntimeState]
    public List<string> Calls = [];

    [RuntimeState]
    public string? SeenAtCreation;

    public List<Section> Sections => sections;

    public void Choose(int number) => Calls.Add($"choose {number}");

    public void Say(string text, Mood mood = Mood.Cheerful) => Calls.Add($"say {text} {mood}");

    public void Turn(float value) => Calls.Add($"turn {value}");

    public void Close() => Calls.Add("close");

    /// <summary>
    /// Keeps what was wired at this moment; a title wired later would leave null here.
    /// </summary>
    protected override void OnCreate() => SeenAtCreation = title?.Text;

    [TemplateData]
    internal sealed class Section
    {
        public GameObject? Template { get; set; }
        public float Height { get; set; }
        public string Heading { get; set; } = "";
    }
}

internal sealed class Toast : Plate
{
    public Label text = null!; // always there, so a template without it is wrong
}

internal sealed class Weight : Component
{
    public float mass = 1;
}
