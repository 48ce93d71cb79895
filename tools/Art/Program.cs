using Ombrel.Art.Figures;

// Draws and synthesises what the game shows and lets hear: Ombrel.Art <content folder> [names...]
// With "look" before a file name, a picture to judge the figures by.
Figure[] figures = [.. Soldiers.All, .. Heroes.All, .. Monsters.All];
string[] names = args[(args is ["look", ..] ? 2 : 1)..];
figures = [.. figures.Where(figure => names.Length == 0 || names.Contains(figure.Name))];
if (args is ["look", ..])
{
    Contact.Draw(figures, args[1]);
    return;
}
foreach (var figure in figures) SheetWriter.Write(figure, args[0]);
