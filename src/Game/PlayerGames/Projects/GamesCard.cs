using System.Text.Json.Nodes;

namespace Hubbub.Game.PlayerGames;

/// <summary>
/// Leads from the modes to the games that players made. It is no mode: it shows only where the web service lists such games.
/// </summary>
public sealed class GamesCard : Component
{
    public GameObject card = null!;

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
        card.Transform.SetAsLastSibling();
        card.SetActive(games.Length > 0);
    }
}
