using Hubbub.Engine.Hosting;
using Hubbub.Workshop;

return new Launcher
{
    Title = "Hubbub Workshop",
    StartScene = "Workshop",
    ComponentAssemblies = [typeof(StartPage).Assembly],
    Prepare = (_, _) => BackKey.Place(),
}.Run(args);
