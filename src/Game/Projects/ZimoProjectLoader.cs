using Hubbub.Game.Core;
using network;

namespace Hubbub.Game.Projects;

/// <summary>Reads the root record of a project.</summary>
public static class ZimoProjectLoader
{
    /// <exception cref="InvalidDataException">The bytes are no project.</exception>
    public static TGameProject Load(byte[] bytes)
    {
        var project = Utility.DeserializeProtobuf<TGameProject>(bytes);
        project.CompleteTeams();
        return project;
    }
}
