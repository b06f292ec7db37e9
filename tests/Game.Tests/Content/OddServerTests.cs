using Hubbub.Workshop;
using network;

namespace Hubbub.Game.Tests.Content;

/// <summary>What the monkey found. A logged error fails each of these, too.</summary>
public sealed class OddServerTests : IDisposable
{
    private readonly Preview _preview = new();

    public void Dispose() => _preview.Dispose();

    [Fact]
    public void ARefusedChatEmptiesThePage()
    {
        _preview.EnterLobby();
        var window = _preview.Open(nameof(Popup_GlobalChats)).GetComponent<Popup_GlobalChats>()!;
        _preview.Test.StepSeconds(1);
        window.SelectEdgeChat();
        window.OnEndEdit("Anybody?");
        _preview.Test.StepUntil(() => window.tableMessages.totalRows > 0, "a line was shown");

        window.SelectChat(null);
        _preview.Test.Step(2);
        Assert.Equal(0, window.tableMessages.totalRows);
    }

    [Theory]
    [InlineData(float.NaN)]
    [InlineData(float.PositiveInfinity)]
    [InlineData(3e38f)]
    public void ADropAtNoPlaceLeavesTheFieldWhole(float x)
    {
        _preview.EnterMatch(new RoomChoice(RoomMode.TOWN));
        _preview.Server.Push(
            new DropItemAdded
            {
                dropItem = new TDropItem
                {
                    id = 987,
                    posX = x,
                    item = new TItem { dataID = 3301 },
                },
            }
        );
        _preview.Test.StepSeconds(1);
        Assert.True(float.IsFinite(Scene_Game.Get()!.GetDropItemByID(987)!.Transform.Position.Length()));
    }
}
