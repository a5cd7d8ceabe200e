namespace Korvo.ContentBuilder.Models;

/// <summary>Heroes, monsters, citizens, and the parts that they are made of.</summary>
sealed class FigureModels : IModels
{
    public void AddTo(ModelList all)
    {
        foreach (var look in Roster.Heroes) all.Add("hero_" + look.Name.ToLowerInvariant(), name => Figure.Make(name, look));
        foreach (var look in Roster.Monsters) all.Add("monster_" + look.Name.ToLowerInvariant(), name => Figure.Make(name, look));
        foreach (int number in Enumerable.Range(1, 12)) all.Add($"citizen_{number}", name => Figure.Make(name, Roster.Citizen(number - 1), 0.55f));
        foreach (string part in FigureParts.Names) all.Add("part_" + part.Replace('.', '_'), name => Figure.MakePart(name, part));
    }
}
