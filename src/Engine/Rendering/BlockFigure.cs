using Hubbub.Engine.Rendering.Models;
using Hubbub.Engine.Templates;

namespace Hubbub.Engine.Rendering;

/// <summary>
/// A character whose bones are models. All models below it, and what is put on it later, share one material of its own, so that it is
/// tinted, outlined and lit up as a whole.
/// </summary>
public sealed class BlockFigure : Component
{
    private const string Faces = "faces",
        Outlined = "_OutlineColor",
        Highlighted = "_Highlight",
        Seen = "_Alpha",
        SeenInDark = "_InDark";

    /// <summary>After dark each figure has a little light with it, so that its colours are seen.</summary>
    private const float LightInDark = 0.4f;

    public Material Material => field ??= CreateMaterial();

    /// <summary>Tints the boxes with that number as their dye.</summary>
    public Color Dye1
    {
        get => Material.GetColor("_Color1");
        set => Material.Set("_Color1", value);
    }

    public Color Dye2
    {
        get => Material.GetColor("_Color2");
        set => Material.Set("_Color2", value);
    }

    public Color Dye3
    {
        get => Material.GetColor("_Color3");
        set => Material.Set("_Color3", value);
    }

    /// <summary>A line around the character; none while it is transparent.</summary>
    public Color Outline
    {
        get => Material.Has(Outlined) ? Material.GetColor(Outlined) : Color.Clear;
        set => Material.Set(Outlined, value);
    }

    /// <summary>Up to 1, which is white all over: for the moment of a hit.</summary>
    public float Highlight
    {
        get => Material.GetFloat(Highlighted);
        set => Material.Set(Highlighted, value);
    }

    /// <summary>Below 1 one sees through it; at 0 it casts no shadow, either.</summary>
    public float Alpha
    {
        get => Material.GetFloat(Seen, unset: 1);
        set
        {
            Material.Set(Seen, value);
            Material.Blend = value < 1 ? BlendMode.Alpha : BlendMode.Opaque;
        }
    }

    /// <summary>The name of the one child of "faces" that shows.</summary>
    public string Face
    {
        get;
        set
        {
            field = value;
            if (GameObject.Find(Faces) is not { } faces)
                return;
            foreach (var face in faces.Transform.Children)
                face.GameObject.SetActive(face.GameObject.Name == value);
        }
    } = "";

    /// <summary>What it has on when it is made.</summary>
    public List<Worn> Wears { get; set; } = [];

    protected internal override void OnCreate()
    {
        foreach (var worn in Wears)
            if (Find(worn.On) is { Children.Count: 0 }) // a copy brings along what the original had on
                PutOn(worn.On, worn.Model, worn.Turn);
    }

    /// <summary>
    /// Puts a model on the object of that name, such as "hat" or "handRight", in place of what was there; none takes that off.
    /// </summary>
    public GameObject? PutOn(string place, Template? model, Vector3 turn = default)
    {
        if (Find(place) is not { } at)
            return null;
        foreach (var old in at.Children)
            old.GameObject.Destroy();
        if (model == null)
            return null;
        var made = model.Create(at);
        if (turn != default)
            made.Transform.LocalEuler = turn;
        return made;
    }

    private Transform? Find(string place)
    {
        var found = GameObject.Find(place)?.Transform;
        if (found == null)
            Log.Warning($"{this} has no '{place}' to put something on.");
        return found;
    }

    private static Material CreateMaterial()
    {
        var material = new Material("Block");
        material.Set(SeenInDark, LightInDark);
        return material;
    }
}
