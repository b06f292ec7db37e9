/*
 * Runs the launcher with one preview command handling start and remake, then ends that command and
 * reports the exit code.
 */
using Hubbub.Engine.Hosting;
using Hubbub.Workshop;

var command = new PreviewCommand();
var status = new Launcher
{
    Title = "Hubbub Workshop",
    StartScene = PreviewCommand.StartScene,
    ComponentAssemblies = Preview.ComponentAssemblies,
    OwnOptions = PreviewCommand.Options,
    Prepare = (host, _) => GameSetup.Prepare(host),
    Start = command.Start,
    Remade = command.Reopen,
    IsForDevelopers = true,
}.Run(args);
command.End();
// Preview errors turn status 0 into 1; a nonzero launcher status passes through unchanged.
return status == 0 && command.HadErrors ? 1 : status;
