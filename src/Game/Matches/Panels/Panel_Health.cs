using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>How the player's own unit fares: a piece of the bar for each part of its health.</summary>
[Rectangle]
public sealed class Panel_Health : Component
{
    public Panel[] pieces = [];
    public Color full;
    public Color empty;
    public float shine = 0.28f;

    private (int HP, int MaxHP) _shown = (-1, 0);

    public void Show(MovableUnit? unit)
    {
        GameObject.SetActive(unit is { tunit.maxHP: > 0 });
        if (unit != null)
            Show(unit.tunit.hp, unit.tunit.maxHP);
    }

    public void Show(int hp, int maxHP)
    {
        if (_shown == (hp, maxHP))
            return;
        _shown = (hp, maxHP);
        for (var i = 0; i < pieces.Length; i++)
        {
            var isFull = (long)hp * pieces.Length > (long)maxHP * i;
            (pieces[i].Color, pieces[i].Shine) = (isFull ? full : empty, isFull ? shine : 0);
        }
    }
}
