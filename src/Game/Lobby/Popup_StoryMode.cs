using Hubbub.Engine.Templates;

namespace Hubbub.Game.Lobby;

/// <summary>The episodes of the stories. Players meet in a room for them, or join any.</summary>
[PopupFolder("GameMode")]
public sealed class Popup_StoryMode : StagePicker
{
    private IReadOnlyList<int> storyDatas = [],
        devDatas = [];

    /// <summary>The last episode that the player has finished.</summary>
    [RuntimeState]
    public int clearEpisode { get; private set; }

    /// <param name="devModes">Modes that are announced and cannot be played yet.</param>
    public void Initialize(IReadOnlyList<int> storyDatas, IReadOnlyList<int> devModes)
    {
        (this.storyDatas, devDatas) = (storyDatas, devModes);
        tabBar.selected = 0;
        WorldClient
            .Get()
            .SendPacket(new GetStoryModeInfo(), reply =>
            {
                if (reply?.Get<GetStoryModeInfo.Result>() is { status: >= StatusCode.SUCCESS } result)
                    TakeProgress(result.clearEpisode);
            });
    }

    public void OnCreate_Room()
    {
        GameManager.Get().Play_Sub();
        GameManager.Get().SpawnPopup_Normal<Popup_CreateRoom>().Initialize(SelectedMode, 0);
    }

    public void OnQuickJoin() => JoinAnyRoom();

    protected override IEnumerable<int> StagesOf(bool hard) =>
        storyDatas.Where(mode =>
            hard
                ? mode is > RoomMode.STORY_HARD_BASE and <= RoomMode.STORY_HARD_MAX
                : mode is > RoomMode.STORY_BASE and <= RoomMode.STORY_MAX
        );

    protected override bool IsWritten(int mode) => !devDatas.Contains(mode);

    protected override string? LockOf(ResourceMap map) =>
        clearEpisode >= map.requiredClearEpisode ? null : LocalizerUtility.L($"StoryMode_Check_Episode_{map.requiredClearEpisode}");

    private void TakeProgress(int cleared)
    {
        clearEpisode = cleared;
        ShowChange();
    }
}
