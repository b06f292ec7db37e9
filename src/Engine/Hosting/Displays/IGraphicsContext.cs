namespace Hubbub.Engine.Hosting.Displays;

/// <summary>An OpenGL context and where it draws to.</summary>
public interface IGraphicsContext
{
    /// <summary>False when nobody would see a frame unless a picture is taken of it.</summary>
    bool IsWatched { get; }

    /// <summary>Makes the context current on this thread; costs nothing when it is.</summary>
    void MakeCurrent();

    /// <summary>The address of an OpenGL function, 0 when the driver has none of that name.</summary>
    nint FindFunction(string name);
}
