namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;

/// <summary>Every model of the game by its address, with the code that draws it.</summary>
public static class ModelCatalog
{
    static readonly (string Name, Action<MeshKit> Draw)[] Items =
    [
        ("sword", m => Weapons.Sword(m, Paint.Steel, Paint.Gold)),
        ("greatsword", m => Weapons.Greatsword(m, Paint.Steel, Paint.Gold)),
        ("dagger", m => Weapons.Dagger(m, Paint.Steel, Paint.Teal)),
        ("axe", m => Weapons.Axe(m, Paint.Steel, Paint.Gold)),
        ("greataxe", m => Weapons.Axe(m, Paint.Steel.Mix(Paint.Violet, 0.6f), Paint.Gold, true)),
        ("hammer", m => Weapons.Hammer(m, Paint.Steel, Paint.Gold)),
        ("bow", m => Weapons.Bow(m, Paint.Plank, Paint.Gold)),
        ("arrow", Weapons.Arrow),
        ("crystal_staff", m => Weapons.CrystalStaff(m, Paint.Water, Paint.Gold)),
        ("sun_staff", m => Weapons.SunStaff(m, Paint.Gold)),
        ("round_shield", m => Weapons.RoundShield(m, Paint.Red, Paint.Steel)),
        ("kite_shield", m => Weapons.KiteShield(m, Paint.Blue, Paint.Steel)),
        ("ring", m => Goods.Ring(m, Paint.Gold, Paint.Red)),
        ("health_potion", m => Goods.Potion(m, Paint.Red)),
        ("mana_potion", m => Goods.Potion(m, Paint.Blue.Shade(1.15f), true)),
        ("gold_ore", m => Goods.Ore(m, Paint.Gold)),
        ("wood", Goods.Wood),
        ("leather", Goods.Leather),
        ("gem", m => Goods.Gem(m, Paint.Violet.Mix(Paint.Blossom, 0.3f))),
        ("scroll", m => Goods.Scroll(m, Paint.Red)),
        ("chest", m => Goods.Chest(m)),
        ("treasure", m => Goods.Chest(m, true)),
    ];

    public static readonly IReadOnlyDictionary<string, Func<string, Model>> All = Collect();

    public static Model Make(string name) => All[name](name);

    static Dictionary<string, Func<string, Model>> Collect()
    {
        var all = new Dictionary<string, Func<string, Model>>
        {
            ["town_1"] = name => Town.Make(name, 1),
            ["town_2"] = name => Town.Make(name, 2),
            ["stage"] = Stage.Make,
            ["arena"] = Arena.Make,
            ["cell_reach"] = name => Arena.CellMarker(name, Paint.Reach),
            ["cell_danger"] = name => Arena.CellMarker(name, Paint.Danger),
            ["cell_turn"] = name => Arena.CellMarker(name, Paint.Turn),
            ["side_own"] = name => Arena.SideDisc(name, Paint.Blue.Shade(1.3f)),
            ["side_enemy"] = name => Arena.SideDisc(name, Paint.Red.Shade(1.15f)),
        };
        foreach (var look in Roster.Heroes) all["hero_" + look.Name.ToLowerInvariant()] = name => Figure.Make(name, look);
        foreach (var look in Roster.Monsters) all["monster_" + look.Name.ToLowerInvariant()] = name => Figure.Make(name, look);
        for (int i = 1; i <= 12; i++)
        {
            var look = Roster.Citizen(i - 1);
            all[$"citizen_{i}"] = name => Figure.Make(name, look, 0.55f);
        }
        foreach (string part in FigureParts.Names) all["part_" + part.Replace('.', '_')] = name => Figure.MakePart(name, part);
        foreach (var (item, draw) in Items) all["item_" + item] = name => Figure.MakeItem(name, draw);
        return all;
    }
}
