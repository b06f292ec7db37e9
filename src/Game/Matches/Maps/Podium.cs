using Hubbub.Engine.Rendering;
using Hubbub.Engine.Templates;
using Hubbub.Engine.UI;

namespace Hubbub.Game.Matches;

/// <summary>
/// Three steps for the best three of a match, and a camera that looks up to them. When all have lost, there are no steps.
/// </summary>
public sealed class Podium : Component
{
    /// <summary>Where they stand, the first in front.</summary>
    public Transform[] places = [];

    public GameObject steps = null!;

    /// <summary>One for each place, with the name on it. Without a player there is no step.</summary>
    public GameObject[] blocks = [];

    /// <summary>Where they stand without the steps.</summary>
    public Transform[] floorPlaces = [];

    /// <summary>Their names, on the steps.</summary>
    public Text[] names = [];

    /// <summary>The first wears it in place of a hat.</summary>
    public Template crown = null!;

    public Camera centred = null!;

    /// <summary>Shows the steps in the room that the result's table leaves.</summary>
    public Camera besideTable = null!;

    // Faces
    private const int Smile = 1,
        Joy = 2;

    private readonly List<UnitSkin> _figures = [];

    /// <param name="units">Whose player was a zombie in the end stands there as one.</param>
    public void Show(IReadOnlyList<TPlayer> best, IReadOnlyList<MovableUnit> units)
    {
        Clear();
        GameObject.SetActive(true);
        var isFestive = best.Any(static player => Popup_GameResult.HasWon(player) || player.game?.endGameState == ZimoGameEndType.DRAW);
        steps.SetActive(isFestive);
        var stands = isFestive ? places : floorPlaces;
        for (var i = 0; i < places.Length; i++)
        {
            var player = i < best.Count ? best[i] : null;
            names[i].Text = player?.@public?.name ?? "";
            blocks[i].SetActive(player != null);
            if (player == null)
                continue;
            var zombie = units.FirstOrDefault(unit => unit.isZombie && unit.tunit.playerID == player.id);
            var costume = zombie == null ? player.@public?.avatar?.GetData() : null;
            var look = zombie?.resUnit ?? costume?.unit;
            if (look?.SpawnSkin(stands[i]) is not { } figure)
                continue;
            figure.Wear(player.clothes, costume, look);
            _figures.Add(figure);
            figure.restingEmotion = isFestive ? MatchEnding.Cheers : MatchEnding.Mourns;
            if (!isFestive)
                continue;
            figure.SetFace(i == 0 ? Joy : Smile);
            if (i == 0)
                Crown(figure);
        }
    }

    public void Frame(bool isBesideTable)
    {
        centred.SetActive(!isBesideTable);
        besideTable.SetActive(isBesideTable);
    }

    public void Hide()
    {
        Clear();
        GameObject.SetActive(false);
    }

    private void Crown(UnitSkin figure)
    {
        if (figure.hatTarget is not { } head)
            return;
        figure.PutOn(ResourceItem.Type.HAT, null);
        crown.Create(head.Transform).SetLayerRecursively(figure.GameObject.Layer);
        head.Refresh();
    }

    private void Clear()
    {
        foreach (var figure in _figures)
            figure.GameObject.Destroy();
        _figures.Clear();
    }
}
