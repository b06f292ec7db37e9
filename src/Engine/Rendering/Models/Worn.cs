using Hubbub.Engine.Templates;

namespace Hubbub.Engine.Rendering.Models;

/// <summary>Something that a <see cref="BlockFigure"/> has on from the beginning.</summary>
[TemplateData]
public sealed class Worn
{
    /// <summary>The name of the object that it is put on.</summary>
    public string On { get; set; } = "";

    public Template? Model { get; set; }

    /// <summary>Degrees, for a hat that sits askew.</summary>
    public Vector3 Turn { get; set; }
}
