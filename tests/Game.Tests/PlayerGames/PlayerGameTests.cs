using System.Numerics;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.UI;
using Hubbub.Game.Tests.Core;
using Hubbub.Game.Tests.Session;
using Hubbub.LocalServer.Web;

namespace Hubbub.Game.Tests.PlayerGames;

/// <summary>Player-made games as a player finds them: from the list through the game and back, with the real client and the real server.</summary>
public sealed class PlayerGameTests : IDisposable
{
    private readonly SignInWorld _world = new();
    private readonly TestContent _logos = new();
    private readonly LogoServer _web;

    public PlayerGameTests()
    {
        _web = new LogoServer(_logos.Folder, _world.Servers.Server);
        ServerAddresses.Web = _web.Address;
        _world.SignUp("Pip");
        _world.Tap();
    }

    public void Dispose()
    {
        _web.Dispose();
        _logos.Dispose();
        _world.Dispose();
    }

    private static Scene_World Scene => Scene_World.Get()!;

    /// <summary>The cards that lie face down.</summary>
    private List<Button> Cards => All<Button>().FindAll(button => button.GetComponentInChildren<Text>()?.Text == "?");

    [Fact]
    public void AGameOfPagesAndScripts()
    {
        Play("Lost and Found");
        _world.Host.StepUntil(() => Cards.Count == 16, "the cards lay on the table");
        foreach (var pair in Cards.GroupBy(card => card.GetComponentInChildren<Image>(includeInactive: true)!.Sprite))
        {
            foreach (var card in pair)
                card.Press();
            _world.Host.StepSeconds(0.3f);
        }
        Assert.Empty(Cards);
        Assert.Contains(All<Text>(), text => text.Text == "Tries: 8" || text.Text.StartsWith("All found!", StringComparison.Ordinal));
        _world.Click("Lose it all again");
        _world.Host.StepUntil(() => Cards.Count == 16, "they were dealt again");

        Scene.OnMenu();
        _world.Click("Yes");
        _world.Host.StepUntil(() => GameManager.Get().scene is BareScene, "the player was back in the lobby");
        Assert.Null(GameManager.Get().myGame);
    }

    [Fact]
    public void AGameInAWorldOfBlocks()
    {
        Play("Melon Island");
        var drops = new List<WorldDropItem>();
        _world.Host.StepUntil(() => (drops = All<WorldDropItem>()).Count == 8, "the melons lay about");
        _world.Host.StepSeconds(1.5f);
        Assert.True(Scene.myPlayerUnit.Transform.Position.Y is > 3.9f and < 4.1f, "He stands on the grass.");
        Assert.Contains(All<Text>(), text => text.Text == "Still out there: 8");

        foreach (var melon in drops)
        {
            Scene.myPlayerUnit.Transform.Position = melon.Transform.Position;
            _world.Host.StepUntil(() => !melon.IsAlive, "the melon was picked up");
        }
        _world.Host.StepUntil(
            () => All<Text>().Exists(text => text.Text.StartsWith("All in the bowl", StringComparison.Ordinal)),
            "the script had counted them"
        );

        Scene.OnClickChat();
        Scene.txtChatInput.Text = "  Who wants soup?  ";
        Scene.OnEndChat();
        _world.Host.StepUntil(() => All<Text>().Exists(text => text.Text == "Who wants soup?"), "he had said it");
    }

    /// <summary>Dropping one thing on another makes them change places, there as here.</summary>
    [Fact]
    public void ThingsChangePlacesInTheBag()
    {
        Play("Melon Island");
        _world.Host.StepUntil(() => Scene.panelWorld.ActiveSelf, "the island was there");
        Scene.OnBag();
        _world.Host.StepSeconds(1);
        var bag = MyPlayer.Get()!.bag.ConvertAll(item => item.id);
        Drag(Slot(1), Slot(3));
        _world.Host.StepUntil(() => MyPlayer.Get()!.bag[0].id == bag[2] && MyPlayer.Get()!.bag[2].id == bag[0], "they had changed places");
        Assert.Equal(MyPlayer.Get()!.bag[0].id, Slot(1).titem!.id);

        Panel_Items_Cell Slot(int index) =>
            Scene.panelBag.GameObject.GetComponentsInChildren<Panel_Items_Cell>().Find(cell => cell.index == index)!;
    }

    private List<T> All<T>()
        where T : class => _world.Host.Host.Objects.FindAll<T>();

    private void Play(string name)
    {
        GameManager.Get().SpawnPopup_Normal<Popup_Games>();
        Cell_Game? cell = null;
        _world.Host.Await(() => (cell = All<Cell_Game>().Find(each => each.txtName.Text == name)) != null, "the game was listed");
        cell!.OnPlay();
        _world.Host.Await(() => Scene_World.Get() != null, "the game had come");
    }

    private void Drag(Panel_Items_Cell from, Panel_Items_Cell to)
    {
        var input = _world.Host.Host.Input;
        var (start, end) = (MiddleOf(from), MiddleOf(to));
        input.Post(InputEvent.MouseMove(start));
        input.Post(InputEvent.MouseDown(start));
        _world.Host.Step();
        input.Post(InputEvent.MouseMove((start + end) / 2));
        _world.Host.Step();
        input.Post(InputEvent.MouseMove(end));
        _world.Host.Step(2);
        input.Post(InputEvent.MouseUp(end));
        _world.Host.Step();

        static Vector2 MiddleOf(Component cell) => cell.GameObject.Rectangle!.ToScreen(cell.GameObject.Rectangle.Rect.Center);
    }
}
