using System.Numerics;
using Hubbub.Engine.Hosting;
using Hubbub.Engine.Input;
using Hubbub.Engine.Objects;
using Hubbub.Engine.Rendering;
using Hubbub.Engine.UI;
using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Lobby;

/// <summary>The real lobby with made-up data, touched like by a player.</summary>
public sealed class LobbyTests : IDisposable
{
    private static readonly Vector2 OnAvatar = new(640, 340);

    private readonly Preview _world = new();
    private readonly Scene_NewLobby _lobby;

    public LobbyTests()
    {
        _world.EnterLobby();
        Test.StepSeconds(1);
        _lobby = Scene_NewLobby.instance!;
    }

    private TestHost Test => _world.Test;
    private UnitSkin Avatar => _lobby.Map_Manager.TrUnitSpawnRoot.GameObject.GetComponentInChildren<UnitSkin>()!;

    public void Dispose() => _world.Dispose();

    [Fact]
    public void EveryButtonOpensSomethingThatCanBeClosed()
    {
        var names = new List<string>();
        foreach (var button in _lobby.Main_Manager.GameObject.GetComponentsInChildren<Button>())
        {
            var box = button.GameObject.Rectangle!;
            Test.Click(box.ToScreen(box.Rect.Center - new Vector2(box.Rect.Width / 4, 0)));
            Assert.True(IsSomethingOpen, $"{button} opened nothing.");
            names.Add(button.Name);
            Test.StepSeconds(0.5f);
            for (var presses = 0; IsSomethingOpen; presses++)
            {
                Assert.True(presses < 40, $"Escape does not close what {button} opened.");
                Test.Press(Engine.Input.Key.Escape);
                Test.StepSeconds(0.6f);
            }
        }
        Assert.True(names.Count > 15, string.Join(", ", names));
    }

    private bool IsSomethingOpen => GameManager.Get().isPopupOpening || Test.Host.Objects.FindFirst<UIPopup>() != null;

    [Fact]
    public void TheAvatarTurnsWithTheFingerAndComesCloserWhenTouched()
    {
        var start = _lobby.Map_Manager.TrUnitSpawnRoot.LocalEuler.Y;
        Drag(OnAvatar, OnAvatar + new Vector2(96, -96));
        Test.StepSeconds(2);
        var turned = start - _lobby.Map_Manager.TrUnitSpawnRoot.LocalEuler.Y;
        Assert.InRange(turned, 40, 80); // an inch
        Assert.InRange(Camera.Main!.Transform.Position.Y, 4, 5);

        Test.Click(OnAvatar);
        Test.StepSeconds(1);
        Assert.False(Scene_NewLobby.showMainOrCapture);
        Assert.False(_lobby.Main_Manager.GameObject.ActiveSelf);
        Assert.Equal(start, _lobby.Map_Manager.TrUnitSpawnRoot.LocalEuler.Y, 1f);

        var emotion = _lobby.Map_Manager.emotions.GameObject.GetComponentsInChildren<Button>()[0];
        Test.Click(Middle(emotion));
        Test.Step(10);
        Assert.Equal("Wave", Avatar.animator.CurrentState.Name);

        Test.Press(Key.Escape);
        Test.StepSeconds(1);
        Assert.Equal((true, false), (_lobby.Main_Manager.GameObject.ActiveSelf, _lobby.Map_Manager.canvasGroup.GameObject.ActiveSelf));
    }

    [Fact]
    public void TheMenusFollowTheAccount()
    {
        var player = MyPlayer.Get()!;
        player.tplayer = new TPlayer
        {
            @public = new TPlayerPublic
            {
                name = "<b>Otter",
                level = 28,
                avatar = new TItem { dataID = 101 },
            },
            @private = new TPlayerPrivate { gameMoney = 1_234_567 }, // and nothing to reach: maxEXP is 0
            clothes = new TUnitClothes(),
        };
        player.wallet.UpdateCurrency(new TCurrency { type = (int)CurrencyType.RED_SOUL, amount = 7 });
        Test.Step(2);
        var texts = _lobby.Main_Manager.GameObject.GetComponentsInChildren<Text>().ConvertAll(text => text.Text);
        Assert.Equal([], new[] { "<b>Otter", "28", "1,234,567", "7" }.Except(texts));
        Assert.False(Avatar.HasAccessory(Avatar.hatTarget));

        var first = Avatar;
        player.tplayer = player.tplayer;
        Assert.Same(first, Avatar);
        _lobby.ChangeUnitHumanOrZombie();
        Assert.NotSame(first, Avatar);
    }

    [Fact]
    public void WhoeverLacksMoneyIsLedToWhereItIsSold()
    {
        _lobby.Main_Manager.BottomMenu.OnClickToShop();
        var shop = GameManager.Get().GetPopup<Popup_Shop>()!;
        GameManager.Get().DispatchEvent(GameEventType.SHOW_SHOP, 4);
        Assert.Same(shop, GameManager.Get().GetPopup<Popup_Shop>());
        Assert.Equal(5, GameData.Get().GetIntArray("ShopTab_Index")![shop.select_Tab]); // the panel with the money
    }

    [Fact]
    public void WithoutASquareThePlayerReadsWhyAndIsLedOut()
    {
        _lobby.Map_Manager.SpawnMap(-1);
        Test.StepSeconds(0.5f);
        Assert.True(_lobby.Map_Manager.imgTransition.GameObject.ActiveSelf);
        GameManager.Get().GetPopup<Popup_Alert>()!.OnClickToOK();
        Test.StepUntil(() => GameManager.Get().scene is Scene_Login, "the start was there");
    }

    [Theory]
    [InlineData(3, 3725, "01:02:05")]
    [InlineData(3, 125, "02:05")]
    [InlineData(3, -5, "00:00")]
    [InlineData(60, 125, null)]
    public void StaminaCountsDownUntilThereIsEnough(int count, int seconds, string? expected)
    {
        var timer = Test.Host.Objects.FindAll<Stamina_Timer>(includeInactive: true)[0];
        for (var at = timer.Transform; at != null; at = at.Parent)
            at.GameObject.SetActive(true);
        Test.Step();
        var stamina = MyPlayer.Get()!.GetItemByDataID(ItemIDs.STAMINA, checkUntilAt: false, checkCount: false)!;
        (stamina.count, stamina.untilAt) = (count, (uint)(Math.Floor(WorldClient.Get().serverTime) + seconds));
        timer.Refresh();
        Assert.Equal(expected, timer.backGround.ActiveSelf ? timer.text.Text : null);
    }

    private void Drag(Vector2 from, Vector2 to)
    {
        Test.Host.Input.Post(InputEvent.MouseMove(from));
        Test.Host.Input.Post(InputEvent.MouseDown(from));
        for (var i = 1; i <= 12; i++)
        {
            Test.Step();
            Test.Host.Input.Post(InputEvent.MouseMove(Vector2.Lerp(from, to, i / 12f)));
        }
        Test.Step(2);
        Test.Host.Input.Post(InputEvent.MouseUp(to));
        Test.Step();
    }

    private static Vector2 Middle(Button button) => button.GameObject.Rectangle!.ToScreen(button.GameObject.Rectangle.Rect.Center);
}
