using Hubbub.Engine.Hosting;
using Hubbub.Workshop;

return new Launcher
{
    Title = "Hubbub Workshop",
    StartScene = "Workshop",
    ComponentAssemblies = [.. GameSetup.ComponentAssemblies, typeof(StartPage).Assembly],
    Prepare = (host, _) =>
    {
        GameSetup.Prepare(host);
        BackKey.Place();
    },
}.Run(args);
