using Hubbub.Game.Core;
using Hubbub.Shared;

namespace Hubbub.Bench;

/// <summary>Two minutes of real matches as they leave the loudspeakers, with bots and a player who runs in circles and strikes.</summary>
internal static class MixTopic
{
    private const float Frame = 1 / 60f;
    private const int WarmUp = 300,
        TwoMinutes = 7200;

    /// <summary>Workers are still making samples when the first frames are stepped, which takes no time here.</summary>
    private static readonly TimeSpan Rendering = TimeSpan.FromSeconds(4);

    private static readonly (string Name, int Mode, int Players)[] Matches =
    [
        ("Zombie Infection", RoomMode.ZOMBIE_INFECTION, 12),
        ("Great Escape", RoomMode.ESCAPE_EASY, 12),
        ("Light the Way", RoomMode.NEW_ESCAPE, 12),
        ("Playground", RoomMode.NO_RULE, 10),
        ("Temple Tussle", RoomMode.TEMPLE, 8),
        ("Hide and Seek", RoomMode.HIDEANDSEEK, 10),
        ("Kitchen Wars", RoomMode.PVE_01_1, 4),
        ("Story", RoomMode.STORY1, 4),
        ("Jump Course", RoomMode.JUMP, 10),
    ];

    public static void Run()
    {
        Console.WriteLine("| match | LUFS | loudest | peak, dBTP | lost on laptops, LU |");
        Console.WriteLine("|---|---:|---:|---:|---:|");
        foreach (var (name, mode, players) in Matches)
        {
            var recorder = new Recorder();
            using var room = new FullRoom(mode, players, recorder);
            Play(room, recorder, WarmUp);
            Thread.Sleep(Rendering);
            recorder.Forget();
            Play(room, recorder, TwoMinutes);
            var ear = new Ear(recorder.Heard, 2);
            Console.WriteLine(
                $"| {name} | {SoundsTopic.Text(ear.Loudness)} | {SoundsTopic.Text(ear.Loudest)} | {SoundsTopic.Text(ear.Peak)} "
                    + $"| {SoundsTopic.Text(ear.LostOnLaptops)} |"
            );
        }
    }

    private static void Play(FullRoom room, Recorder recorder, int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            room.StepServer();
            room.StepLinks();
            room.StepClient();
            recorder.Listen(Frame);
        }
    }
}
