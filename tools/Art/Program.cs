using Ombrel.Art.Effects;
using Ombrel.Art.Figures;
using Ombrel.Art.Ground;
using Ombrel.Art.Sounds;
using Ombrel.Art.Ui;

// Draws and synthesises what the game shows and lets hear: Ombrel.Art <content folder> [what...]
// What: names of figures, "ground", "effects", "sounds", "ui", "things"; everything when nothing is named. With "look" before a file name: a picture to judge the figures by.
Figure[] figures = [.. Soldiers.All, .. Heroes.All, .. Monsters.All];
string[] wanted = args[(args is ["look", ..] ? 2 : 1)..];
bool Wanted(string name) => wanted.Length == 0 || wanted.Contains(name);
figures = [.. figures.Where(figure => Wanted(figure.Name))];
if (args is ["look", ..])
{
    Contact.Draw(figures, args[1]);
    return;
}
string content = args[0];
foreach (Figure figure in figures)
    SheetWriter.Write(figure, content);
if (Wanted("ground"))
{
    Tiles.Write(content);
    Nature.Write(content);
    Scenes.Write(content);
    SandTable.Write(content);
    League.Write(content);
}
if (Wanted("effects"))
    Sparks.Write(content);
if (Wanted("sounds"))
    Sounds.Write(content);
if (Wanted("ui"))
{
    HudPictures.Write(content);
    Heads.Write(content, [.. Heroes.All, .. Monsters.All]);
    Title.Write(content, [.. Soldiers.All, .. Heroes.All, .. Monsters.All]);
}
if (Wanted("things"))
    Things.Write(content);
