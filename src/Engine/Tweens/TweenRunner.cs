namespace Hubbub.Engine.Tweens;

/// <summary>Moves every running tween of a host once a frame.</summary>
public sealed class TweenRunner
{
    internal void Run() { }
}
