namespace Hubbub.Game.Matches;

/// <summary>Asks the server to go on with the match instead of the cut scene.</summary>
public sealed class CutSceneSkip : Component
{
    /// <summary>What the server calls this cut scene.</summary>
    public string key = "";

    public void SkipButton() => EdgeClient.Get().SendPacket(new ObjectTouched { name = key });
}
