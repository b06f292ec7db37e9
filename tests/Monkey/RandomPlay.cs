/*
 * Reads a seed and a number of steps, then plays one round after another, each with the next seed,
 * until the steps are used up. A single Report goes through all rounds: its step count drives the
 * loop, its summary is printed at the end, and its faults decide the exit code. That code is 0
 * without faults, 1 with some and 2 for arguments that cannot be read. As a round draws its
 * chances from its own seed, a fault in a late round can be repeated without playing the earlier
 * ones.
 */
namespace Hubbub.Monkey;

/// <summary>The command that plays at random.</summary>
internal static class RandomPlay
{
    /// <summary>
    /// Options may stand before, between or after the two numbers. With zero or fewer steps no
    /// round is played, and the result is 0.
    /// </summary>
    public static int Run(string[] args)
    {
        // Only a double dash makes an option, so a negative seed such as -5 still counts as a
        // number.
        var options = args.Where(static word => word.StartsWith("--", StringComparison.Ordinal)).ToHashSet();
        // The order matters: the pattern must first find exactly two words before they can be
        // parsed. A missing or third word, or a number beyond the range of int, leads to the help
        // text.
        if (
            args.Where(word => !options.Contains(word)).ToArray() is not [var first, var second]
            || !int.TryParse(first, out var seed)
            || !int.TryParse(second, out var steps)
        )
        {
            // Goes to the error stream, which keeps standard output for results. This help
            // describes the other commands as well, so a change to their arguments belongs here
            // too. A single brace in this string starts an inserted value, as with the mode names
            // at the end, and no line may be indented less than the closing quotes.
            Console.Error.WriteLine(
                $"""
                Monkey SEED STEPS [--odd] [--fate] [--visits] [--paint] [--trace]
                Plays at random. The game starts anew after some hundred steps, with the next seed.
                  --odd    the server also says odd things
                  --storm  the same, and many of them at once
                  --fate   now and then a request is refused, or answered late or never
                  --visits plays on one screen after another, and compares each with a fresh one, in the end also with those after a
                           new start of the server
                  --paint  paints as a window does, and finds what is left behind where nothing is any more
                  --trace  prints every step, and all that differs; with --fate also what the server refuses, which screens need not offer

                Monkey screens [--window] [POPUP or SCENE or MODE ...]
                Opens each of them, lets something happen, and compares it with the same one opened anew.
                  --window lets nothing happen but a turned or stretched window

                Monkey losses [MODE ...] [MOMENT ...]
                Loses the connection in running matches, and compares each with the same match without the loss.

                Monkey rematches [MODE ...]
                Breaks matches off at several moments, and compares how the next one in the room begins with how a first one does.

                Monkey siege SEED MESSAGES
                Lets clients without manners loose on the server. It begins anew after 20000 messages, with the next seed.

                Monkey requests [POPUP ...]
                Presses all on each popup, and lets what that asks of a server end in a refusal, in silence and late. Tells what
                loses a typed text then, and which success nobody sees.

                Monkey claims [POPUP or SCENE ...]
                Lists what they say to a clan's leader, a deputy, a member and a newcomer, for you to read whether it is true.

                Monkey presses [MODE ...] [PLACE ...] [PRESS] [--trace]
                Presses all in matches for as long as people do. Tells what does nothing, does not hold or differs on the server.
                A place is a moment, such as "running", or one of bag, item, skill, weapon, furniture and thing.
                  --trace  prints what came of each press

                Monkey presses popups
                The same on all popups; also with the names of some, or of scenes.

                Monkey keys [POPUP or SCENE ...] [--trace]
                Goes through them with Tab, Return and Escape. Tells what these do not reach, what they press or close besides, and where
                the keyboard is lost.

                Monkey outfits FOLDER [FIGURE ...]
                Draws all that can be worn or held on all figures, or on those whose models are named, such as Pip, for you to look at.

                Monkey sights [MAP ...]
                Looks around on the maps, more closely on those that are named. Tells where scenery and people hide most of the
                player, where nearer things cover most of the picture, and who is seen through although he covers nothing.

                Monkey refuges [MODE ...]
                Puts a player who does nothing on every place to which one gets on the maps of each mode, also on things and roofs and
                between walls, and lists those where no bot ever strikes.

                Monkey endings MATCHES [MODE ...] [--pictures=FOLDER]
                Looks at the last scene of matches, in a wide and a turned window. Tells whether the player is seen there, on some ground
                and with his hat, and who or what else is in the picture.

                Monkey lots COUNT [FIRST [FOLDER]]
                Builds maps at random, of all sizes and modes that players choose from, tries them out and plays on them to the result.
                Tells where one cannot play there. The folder is for pictures of each moment.

                Monkey words [POPUP or SCENE or MODE ...] [LANGUAGE ...] [--pictures=FOLDER]
                Reads all that they show, matches to their end, in a wide and a turned window, with mouse and finger. Tells what is cut
                off, what lies over words or buttons, and texts that are not finished.
                  --pictures also puts pictures of these screens there

                Monkey balance MATCHES [MODE ...]
                Lets players with simple habits play so many matches of each mode against the bots, and prints how it went.

                Monkey company MATCHES [MODE ...]
                Lets a player play so many matches of each mode with the bots, and prints how they behaved. With 1, each has a row.

                Monkey results MATCHES [MODE ...]
                Ends so many matches of each mode, and lists what their tables leave unexplained: who has won, who stands above whom, and
                columns in which nobody ever has anything.

                A MODE is a number. For refuges, endings, balance, company and results it is one of these names: {SurveyModes.Names}
                """
            );
            // Differs from the 1 that stands for faults, so a script can tell a mistyped command
            // from a broken game.
            return 2;
        }

        // Each option gets a space in front because Report puts this text straight behind the step
        // number: seed 7 and step 42 with --fate give "7 42 --fate", ready to be typed again. The
        // trace option is left out, since in the report it only governs how much is printed.
        var report = new Report(
            string.Concat(options.Where(static option => option != "--trace").Select(static option => $" {option}")),
            options.Contains("--trace")
        );
        // Up to 900 steps a round for visits, otherwise up to 300.
        var stepsOfRound = options.Contains("--visits") ? Round.MaxStepsOfVisits : Round.MaxSteps;
        // Seed 5 with 700 steps gives rounds of 300, 300 and 100 steps with seeds 5, 6 and 7. A
        // round that ends early leaves its remaining steps to the following ones. The loop ends
        // only because rounds raise report.Steps; Round.Play therefore counts a step even when a
        // game fails before its first one.
        for (; report.Steps < steps; seed++)
            Round.Play(seed, Math.Min(stepsOfRound, steps - report.Steps), options, report);
        Console.WriteLine(report);
        return report.HasFaults ? 1 : 0;
    }
}
