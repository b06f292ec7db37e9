namespace Hubbub.Engine.Objects;

/// <summary>Something that can be destroyed while others still hold it: a game object or one of its components.</summary>
public abstract class EngineObject
{
    /// <summary>False from the moment of its destruction, even though its hooks run at the end of the frame.</summary>
    public bool IsAlive { get; internal set; } = true;

    /// <summary>Destroys the object, or this one component, at the end of the frame.</summary>
    public abstract void Destroy();
}

public static class Liveness
{
    /// <summary>
    /// True for a reference that is there and not destroyed. Works through interfaces and type parameters;
    /// things that cannot be destroyed are always alive.
    /// </summary>
    public static bool IsAlive([NotNullWhen(true)] this object? reference) =>
        reference is not null && (reference is not EngineObject engineObject || engineObject.IsAlive);

    /// <summary>The reference, or null once it is destroyed: for <c>?.</c> and <c>??</c>.</summary>
    public static T? OrNull<T>(this T? reference)
        where T : class => reference.IsAlive() ? reference : null;
}
