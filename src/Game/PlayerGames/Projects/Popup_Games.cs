using System.Text.Json.Nodes;
using Hubbub.Engine.UI;

namespace Hubbub.Game.PlayerGames;

/// <summary>Games that players made, to be played at once.</summary>
[PopupFolder("GameMode")]
public sealed class Popup_Games : UIPopup_Base
{
    public UITableView table = null!;

    public override void Initialize()
    {
        base.Initialize();
        Fetch(verbose: true, games => this.OrNull()?.Show(games), CloseIfBare);
    }

    /// <summary>Asks the web service for its games.</summary>
    /// <param name="failed">Called where there is no such list.</param>
    internal static void Fetch(bool verbose, Action<JsonObject[]> listed, Action? failed = null)
    {
        if (Config.fixWebHost != null)
            GameManager.Get().HttpGet($"/api/games/{Localizer.Get().GetLanguage()}", Read, verbose, retry: false);

        void Read(JsonNode? reply, int status, string? message)
        {
            if (reply?["games"] is JsonArray games)
                listed([.. games.OfType<JsonObject>()]);
            else
                failed?.Invoke();
        }
    }

    /// <summary>The player has been told why there is nothing to see.</summary>
    private void CloseIfBare()
    {
        if (GameManager.Get().IsOpen(this) && table.Count == 0)
            Hide();
    }

    private void Show(JsonObject[] games) =>
        table.Initialize(games.Length, (row, cell) => cell.GetComponent<Cell_Game>()!.Initialize(games[row]));
}

/// <summary>A game of the list.</summary>
[Rectangle]
public sealed class Cell_Game : Component
{
    public Image imgPicture = null!;
    public Text txtName = null!,
        txtDesc = null!,
        txtCreator = null!;

    private JsonObject _game = null!;

    public void Initialize(JsonObject game)
    {
        _game = game;
        txtName.Text = $"{game["name"]}";
        txtDesc.Text = $"{game["desc"]}";
        txtCreator.Text = LocalizerUtility.L("Games_By", game["creator"]);
        imgPicture.Sprite = Host.Current.Sprites.Find($"{game["picture"]}");
    }

    public void OnPlay()
    {
        GameManager.Get().PlayClick_Default();
        GameManager.Get().PlayGame(_game);
    }
}
