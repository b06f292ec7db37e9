using System.Globalization;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;
using Hubbub.Game.Rooms;

namespace Hubbub.Game.Matches;

/// <summary>The clock between the two sides, each with the number of those who are left.</summary>
[Rectangle]
public sealed class Panel_Top : Component
{
    public GameObject survivors = null!;
    public GameObject zombies = null!;
    public Text txtSurvivors = null!;
    public Text txtZombies = null!;
    public Text txtTimer = null!;

    private (int Survivors, int Zombies) _shown = (-1, -1);

    public void ShowTime(string text) => txtTimer.Text = text;

    public void Refresh()
    {
        if (Scene_Game.Get() is not { } scene) return;
        var isOn = scene.room.isStarted;
        survivors.SetActive(isOn);
        zombies.SetActive(isOn);
        if (!isOn) return;
        var (living, undead) = (0, 0);
        for (var i = 0; i < scene.units.Count; i++)
        {
            var unit = scene.units[i].tunit;
            if (unit.dead || unit.playerID == 0) continue;
            if (unit.teamTag == Room.TEAM_ZOMBIE) undead++;
            else living++;
        }
        Show(living, undead);
    }

    public void Show(int living, int undead)
    {
        if (_shown == (living, undead)) return;
        _shown = (living, undead);
        txtSurvivors.Text = living.ToString(CultureInfo.InvariantCulture);
        txtZombies.Text = undead.ToString(CultureInfo.InvariantCulture);
    }
}
