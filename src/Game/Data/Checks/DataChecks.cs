using Hubbub.Engine.Assets;

namespace Hubbub.Game.Data;

/// <summary>Lets the content check read the game's own kinds of files.</summary>
internal static class DataChecks
{
    public static void AddTo(ContentChecks checks)
    {
        checks.Add(TableFile.Folder, ".xml", TableCheck.Run);
        checks.Add(Localizer.Folder + "/", ".xml", TextCheck.Run);
        checks.Add(PictureBook.File, "", (path, errors) => PictureBook.Get().Check(path, errors));
    }
}
