namespace Hubbub.Game.Units;

/// <summary>A place on a model where something is attached.</summary>
public class ObjectTarget : Component;

/// <summary>Where the effects of buffs follow the body.</summary>
public sealed class BuffTarget : ObjectTarget;

[TemplateData]
public sealed class BoneWeight
{
    public GameObject? bone;
    public float weight = 1;
}

/// <summary>An attach point for accessories. It follows a blend of bones, or without any stays where the model put it.</summary>
public class AccessoryTarget : ObjectTarget
{
    /// <summary>Their weights should add up to 1.</summary>
    public List<BoneWeight> bones = [];

    /// <summary>In the attach point's own turned frame.</summary>
    public Vector3 offsetPosition;

    /// <summary>Degrees.</summary>
    public Vector3 offsetRotation;

    /// <summary>What the costume itself has there: shown while nothing is attached.</summary>
    public GameObject? placeholder;

    /// <summary>Where a badge sits, and how large: a sibling of the attach point.</summary>
    public Transform? badgeSeat;

    public virtual void Refresh() => placeholder?.SetActive(Transform.Children.Count == 0);

    protected override void OnLateUpdate()
    {
        if (bones is not [{ bone: { } first }, ..])
            return;
        var position = first.Transform.Position * bones[0].weight;
        var rotation = first.Transform.Rotation;
        for (var i = 1; i < bones.Count; i++)
        {
            if (bones[i].bone?.Transform is not { } bone)
                continue;
            position += bone.Position * bones[i].weight;
            rotation = Quaternion.Lerp(rotation, bone.Rotation, bones[i].weight);
        }
        Transform.Rotation = Rotation.FromEuler(offsetRotation) * rotation;
        Transform.Position = position + Transform.TransformDirection(offsetPosition);
    }
}

public sealed class HatTarget : AccessoryTarget
{
    /// <summary>How the names of badges begin.</summary>
    internal const string Badge = "BH_";

    /// <summary>A badge sits at the edge of the costume's own hat, and leaves it on.</summary>
    public override void Refresh() =>
        placeholder?.SetActive(Transform.Children.All(static worn => worn.Name.StartsWith(Badge, StringComparison.Ordinal)));
}

public sealed class FaceTarget : AccessoryTarget;

public sealed class BackTarget : AccessoryTarget;
