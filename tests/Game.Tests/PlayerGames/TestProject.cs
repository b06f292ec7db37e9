using network;

namespace Hubbub.Game.Tests.PlayerGames;

/// <summary>A player-made game in a folder of its own, as its makers' tools would save it.</summary>
internal sealed class TestProject : IDisposable
{
    private readonly TestContent _folder = new();

    public TGameProject Record { get; } =
        new()
        {
            id = "test",
            name = "Test",
            strings = new TGameStrings(),
        };
    public string Folder => _folder.Folder;

    public void Write(string path, byte[] bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(Folder, path))!);
        File.WriteAllBytes(Path.Combine(Folder, path), bytes);
    }

    /// <summary>Saves the record and starts the game with it.</summary>
    public MyPlayingGame Open()
    {
        Write("Game.zimo", ProjectScrambler.Scramble(Zlib.Compress(networkSerializer.Encode(Record)), Config.projectKey));
        var game = new MyPlayingGame();
        Assert.True(game.Load(Folder));
        GameManager.Get().myGame = game;
        return game;
    }

    public void Dispose() => _folder.Dispose();
}
