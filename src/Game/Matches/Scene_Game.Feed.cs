namespace Hubbub.Game.Matches;

// What players say, and what happens to them.
public sealed partial class Scene_Game : ICenterLabelScene
{
    private const int KillReport = 1,
        SystemMessage = 2;

    public Panel_Feed panelFeed = null!;
    public Panel_CenterLabel panelCenterLabel = null!;
    public Panel_Words panelMacros = null!;
    public Panel_Words panelEmotions = null!;

    /// <summary>Writes a line; without a name the game speaks.</summary>
    public void Say(string name, string text, uint color, float duration) => panelFeed.AddLine(name, text, color, duration);

    void ICenterLabelScene.ShowCenterLabel(string text, Color color) => panelCenterLabel.Show(text, color);

    private void HandleSay(Say say)
    {
        var unit = GetUnitByID(say.unitID);
        if (Panel_Words.EmotionOf(say.text) is > 0 and var emotion)
        {
            unit?.PlayEmotion(emotion);
            return;
        }
        if (room.IsBlockedChat(say.playerID))
            return;
        var text = say.text = Panel_Words.Translate(say.text);
        ChatManager.Get().ReceiveFakeRoomMessage(say);
        if (say.type == KillReport)
            panelFeed.AddKill(say.name, say.targetName, IsZombie(say.name));
        else
            panelFeed.AddLine(say.name, text, say.color, say.type == SystemMessage ? Panel_Feed.SystemSeconds : Panel_Feed.ChatSeconds);
        if (say.type != KillReport)
            unit?.Say(text);
    }

    private bool IsZombie(string name) => _units.Exists(unit => unit.tunit.name == name && unit.isZombie);
}
