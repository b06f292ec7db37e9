namespace Hubbub.Engine.UI;

/// <summary>A soft shadow below a plate. Written as its distance, its blur and its opacity: "14 36 34%".</summary>
public readonly record struct Shadow(float Distance, float Blur, float Opacity);

/// <summary>The shape that everything is made of: a rounded plate with whatever makes it a key, a card, a well or a bubble.</summary>
public struct Plate
{
    private const float HaloEdge = 3;

    public Color? Color;

    /// <summary>The colour at the lower edge of a plate that fades from one to the other.</summary>
    public Color? ColorBelow;

    public Corners Corners;

    /// <summary>The height of the darker edge below the face, which makes a key of it.</summary>
    public float Lip;

    public Color LipColor;

    /// <summary>The opacity of the light line along the upper edge.</summary>
    public float Shine;

    /// <summary>The width of the line inside the edge.</summary>
    public float Ring;

    public Color RingColor;

    /// <summary>The width of the line around the plate, and its distance. One that stands apart has dark edges, to be seen on any ground.</summary>
    public float Halo,
        HaloGap;

    public Color HaloColor;
    public Shadow Shadow;

    /// <summary>The size of the two falling blocks that make a bubble of it, against those of a title; 0 for none.</summary>
    public float Tail;

    /// <summary>From the left edge to the tail.</summary>
    public float TailAt;

    /// <summary>How much of the tail has fallen out; at 1 both blocks are there.</summary>
    public float TailShown;

    /// <summary>Nothing of it shows: it only arranges others, or catches touches.</summary>
    public readonly bool IsBlank =>
        Ring == 0 && Halo == 0 && (Color == null || Color is { A: 0 } && ColorBelow == null && Lip + Shine + Shadow.Opacity == 0);

    /// <summary>From the plate to the outer edge of the line around it.</summary>
    internal readonly float HaloReach => HaloGap > 0 ? HaloGap + Halo + HaloEdge : Halo;

    /// <summary>How far painting reaches beyond the plate.</summary>
    public readonly Edges Bleed
    {
        get
        {
            var blur = Shadow.Opacity > 0 ? Shadow.Blur * 1.5f : 0;
            var sides = Math.Max(blur, HaloReach);
            return new Edges(
                sides,
                Math.Max(blur - Shadow.Distance, HaloReach),
                sides,
                Math.Max(Math.Max(blur + Shadow.Distance, HaloReach), Tail * Painter.TailHeight)
            );
        }
    }
}
