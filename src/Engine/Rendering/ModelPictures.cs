using Hubbub.Engine.Assets;
using Hubbub.Engine.Templates;
using SkiaSharp;

namespace Hubbub.Engine.Rendering;

/// <summary>
/// Pictures of models for cards, lists and buttons. Each is drawn when it is first shown, a few in a frame, in the light of a clear noon,
/// and kept. "Models/Cast/Pip" is the whole model, "Models/Cast/Pip#head" one part of it. Tags say how a model likes to be seen: a "tool"
/// lies across its picture, a "back" shows its back, a "stage" is seen from the front row, and a "face" looks at us over its own shoulders.
/// </summary>
public sealed class ModelPictures
{
    /// <summary>In pixels. A stage has many small things on it and is shown large.</summary>
    private const int Side = 256,
        StageSide = 512;

    private const int Layer = 31;
    private const string LayerName = "Pictures";

    /// <summary>How much of the side stays free around the model.</summary>
    private const float Margin = 0.06f;

    /// <summary>How much of its height a face leaves to what is below it.</summary>
    private const float Shoulders = 0.05f;

    // From the front, a little to its right and from above.
    private static readonly Quaternion View = Rotation.FromEuler(25, 180 - 32, 0),
        Across = View * Rotation.FromEuler(0, 0, 45);
    private static readonly Quaternion StageView = Rotation.FromEuler(14, 180, 0),
        FaceView = Rotation.FromEuler(5, 180 - 16, 0);

    private readonly Renderer _renderer;
    private readonly TemplateLibrary _templates;
    private readonly Dictionary<string, Sprite?> _known = new(StringComparer.OrdinalIgnoreCase);

    internal ModelPictures(Renderer renderer, TemplateLibrary templates, ContentLibrary content)
    {
        (_renderer, _templates) = (renderer, templates);
        content.Changed += _known.Clear;
        Layers.Define(Layer, LayerName);
    }

    /// <summary>Null when there is no such model. Without graphics the picture is empty.</summary>
    /// <param name="dye">The first colour of a model that was dyed; none for the usual one.</param>
    public Sprite? Get(string model, Color? dye = null)
    {
        var key = dye == null ? model : $"{model} {dye}";
        if (_known.TryGetValue(key, out var known))
            return known;
        var (name, part) = model.Split('#') is [var whole, var named] ? (whole, named) : (model, null);
        return _known[key] = _templates.Find(name) is { } template ? new Sprite(Order(template, part, dye)) : null;
    }

    private Texture Order(Template template, string? part, Color? dye)
    {
        if (_renderer.Device == null)
            return new ImageTexture(SKImage.Create(new SKImageInfo(1, 1)));
        var side = part == null && template.RootTag == "stage" ? StageSide : Side;
        var picture = new ModelPicture(template, side, photo => Draw(template, part, dye, photo));
        if (!_renderer.IsWatched)
            picture.Complete(); // no frames are painted that would ask for it
        return picture;
    }

    private void Draw(Template template, string? part, Color? dye, RenderTexture photo)
    {
        var model = template.Create();
        if (dye is { } color)
            foreach (var figure in model.GetComponentsInChildren<BlockFigure>())
                figure.Dye1 = color;
        var shown = part == null ? model : model.Find(part) ?? model;
        if (shown.Tag == "back")
            shown.Transform.LocalEuler = new Vector3(0, 180, 0); // and not the camera: the light comes from the front
        // Cameras of the scene never get to see it: it is gone before they draw
        (shown.Tag == "face" ? model : shown).SetLayerRecursively(Layer);
        var camera = new GameObject(LayerName).AddComponent<Camera>();
        camera.Target = photo;
        Aim(camera, shown);
        _renderer.Photograph(camera);
        camera.GameObject.DestroyNow();
        model.DestroyNow();
    }

    private static void Aim(Camera camera, GameObject model)
    {
        (camera.Sees, camera.Backdrop, camera.HasFog, camera.HasShadows, camera.IsFlat) = ([LayerName], Backdrop.Color, false, false, true);

        var turn = model.Tag switch
        {
            "tool" => Across,
            "stage" => StageView,
            "face" => FaceView,
            _ => View,
        };
        var seen = Measure(model, turn);
        camera.Height = Math.Max(seen.Size.X, seen.Size.Y) / (model.Tag == "face" ? 1 : 1 - 2 * Margin);
        camera.Transform.Rotation = turn;
        var middle = model.Tag == "face" ? seen.Center - Vector3.UnitY * camera.Height * Shoulders : seen.Center;
        camera.Transform.Position = Vector3.Transform(middle with { Z = seen.Min.Z - 1 }, turn);
        camera.Far = seen.Size.Z + 2;
    }

    /// <summary>The model's extent as a camera with that rotation sees it.</summary>
    private static Bounds Measure(GameObject model, Quaternion view)
    {
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        var toView = Quaternion.Inverse(view);
        foreach (var part in model.GetComponentsInChildren<BlockModel>())
            for (var corner = 0; corner < 8; corner++)
            {
                var box = part.Bounds;
                var at = new Vector3(
                    (corner & 1) == 0 ? box.Min.X : box.Max.X,
                    (corner & 2) == 0 ? box.Min.Y : box.Max.Y,
                    (corner & 4) == 0 ? box.Min.Z : box.Max.Z
                );
                at = Vector3.Transform(Vector3.Transform(at, part.Transform.ToWorldMatrix), toView);
                (min, max) = (Vector3.Min(min, at), Vector3.Max(max, at));
            }
        return min.X <= max.X ? new Bounds(min, max) : new Bounds(-Vector3.One, Vector3.One);
    }
}
