using System.Text.Json.Nodes;
using Hubbub.Engine.Input;
using Hubbub.Engine.Services;

namespace Hubbub.Game.Session;

// Games that players made: a list of them comes from the game's web service, and each is a project to download.
public sealed partial class GameManager
{
    /// <summary>The one that the player is in; none anywhere else.</summary>
    public MyPlayingGame? myGame { get; set; }

    /// <summary>What the list said of the game that was started last.</summary>
    public JsonObject? lastLaunchedGame { get; private set; }

    public void PlayGame(JsonObject game)
    {
        if (scene.OrNull() is { } current)
            current.Run(Steps());

        IEnumerator<Wait?> Steps()
        {
            ShowLoading_F();
            var request = new HttpRequest($"{Config.fixWebHost}{game["file"]}")
            {
                MaxBytes = ProjectShelf.MaxBytes,
                TimeLimit = float.PositiveInfinity, // a large game takes its time; a server that has gone silent ends it
            };
            request.Send();
            var isGivenUp = false;
            while (!request.IsOver)
            {
                SetLoadingProgress(request.Progress);
                isGivenUp = Inputs.IsPressed(Key.Escape);
                if (isGivenUp)
                    request.Cancel();
                yield return null;
            }
            HideLoading();
            if (request.Error == null && Load(game, request.Bytes))
            {
                lastLaunchedGame = game;
                current.GoScene(Scenes.World);
            }
            else if (!isGivenUp)
                SpawnPopup_Alert(Popup_Alert.Type.OK, LocalizerUtility.L("Games_Failed"));
        }
    }

    private bool Load(JsonObject game, byte[] archive)
    {
        myGame?.Destroy();
        myGame = new MyPlayingGame();
        try
        {
            if (myGame.Load(ProjectShelf.Put(archive)))
                return true;
        }
        catch (Exception exception)
            when (exception is IOException or InvalidDataException or UnauthorizedAccessException or ArgumentException)
        {
            Log.Warning($"The game {game["id"]} cannot be kept: {exception.Message}");
        }
        myGame.Destroy();
        myGame = null;
        return false;
    }
}
