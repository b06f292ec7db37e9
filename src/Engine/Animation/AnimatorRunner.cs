namespace Hubbub.Engine.Animation;

/// <summary>Advances every animator of a host once a frame.</summary>
public sealed class AnimatorRunner
{
    internal void Run() { }
}
