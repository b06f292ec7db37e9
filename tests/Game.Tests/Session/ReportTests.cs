/*
 * Checks which reports PlatformManager passes on to the outside services, and under which names.
 * One AppServices object stands in for both app services and attribution, so its Lines show
 * everything in the order it was sent. The test host supplies the frames and the calendar that the
 * tests move forward.
 */
using Hubbub.Workshop;

namespace Hubbub.Game.Tests.Session;

public sealed class ReportTests : IDisposable
{
    private readonly TestHost _host = new();
    private readonly AppServices _reports = new();
    private readonly PlatformManager _platform = PlatformManager.Get();

    public void Dispose() => _host.Dispose();

    [Fact]
    public void ReportsHaveTheirNamesAndValues()
    {
        _platform.LogScreen("nobody listens yet");
        OutsideServices.AppServices = _reports;
        _ = FireBaseManager.Instance;
        // The three frames let FireBaseManager get going before anything is expected of it.
        _host.Step(3);
        _platform.isDevelopmentBuild = true;
        _platform.LogScreen("developers are not counted");
        _platform.isDevelopmentBuild = false;
        OutsideServices.Attribution = _reports;

        _platform.LogEvent("shop", "buy_item", "", 3001);
        _platform.LogScreen("Scene_Lobby");
        _platform.SendRegistrationEventLog(3);
        _platform.SendRegistrationEventLog(7);
        // Levels 10, 15 and 50 are reported; 11, 16 and 55 are not, so being a multiple of five is
        // not enough.
        foreach (var level in new[] { 10, 11, 15, 16, 50, 55 })
            _platform.SendPlayerLevelAchievedEventLog(level);
        _platform.Appsflyer_Event_StageAchievend(4);
        Assert.Equal(
            [
                "shop_buy_item  3001",
                "Scene_Lobby Scene_Lobby Scene_Lobby",
                "af_complete_registration af_registration_method Guest",
                "af_complete_registration af_registration_method ",
                "af_level_achieved af_level 10",
                "af_level_achieved af_level 15",
                "af_level_achieved af_level 50",
                "af_Stage_achieved_4 af_Stage_achieved_ 4",
            ],
            _reports.Lines
        );
    }

    [Fact]
    public void OpeningTheGameCountsOnceADayFromTheSecondDayOn()
    {
        OutsideServices.Attribution = _reports;
        // Each pair gives the hours to advance and the total expected afterwards. Two openings on
        // the first day report nothing, and a repeat on the second day leaves the total at 1.
        foreach (var (hours, reports) in new[] { (0, 0), (0, 0), (24, 1), (0, 1), (24, 2) })
        {
            _host.Calendar.Advance(hours * 3600);
            _platform.Appsflyer_Event_Appopen();
            Assert.Equal(reports, _reports.Lines.Count);
        }
    }
}
