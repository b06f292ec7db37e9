using System.Text.Json.Nodes;
using Hubbub.Engine.Templates;

namespace Hubbub.Game.PlayerGames;

/// <summary>Leads from the modes to the games that players made. It is no mode: it shows only where the web service lists such games.</summary>
public sealed class GamesCard : Component
{
    public GameObject card = null!;

    private bool _isOffered;
    private bool _isWanted = true;

    /// <summary>False while the cards are narrowed to another kind.</summary>
    [RuntimeState]
    public bool IsWanted
    {
        set
        {
            _isWanted = value;
            Refresh();
        }
    }

    public void OnGames()
    {
        GameManager.Get().PlayClick_Default();
        GameManager.Get().SpawnPopup_Normal<Popup_Games>();
    }

    protected override void OnStart() => Popup_Games.Fetch(verbose: false, Offer);

    private void Offer(JsonObject[] games)
    {
        if (!IsAlive)
            return;
        _isOffered = games.Length > 0;
        card.Transform.SetAsLastSibling();
        Refresh();
    }

    private void Refresh() => card.SetActive(_isOffered && _isWanted);
}
