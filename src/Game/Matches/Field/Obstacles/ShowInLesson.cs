namespace Hubbub.Game.Matches;

/// <summary>Something that is only there during its step of the first steps. What is used too early would be missing later.</summary>
public sealed class ShowInLesson : Component
{
    public ModeManagerTutorial.Phrase phrase;
    public GameObject target = null!;

    protected override void OnUpdate() =>
        target.SetActive(Room.Get()?.modeManager is ModeManagerTutorial lesson && lesson.phrase == phrase);
}
