using Hubbub.Engine.Hosting;
using Hubbub.Game.Core;

return new Launcher
{
    Title = "Hubbub",
    StartScene = GameSetup.StartScene,
    ComponentAssemblies = GameSetup.ComponentAssemblies,
    Prepare = (host, _) => GameSetup.Prepare(host),
}.Run(args);
