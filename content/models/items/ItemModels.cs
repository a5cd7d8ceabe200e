/*
 * Registers the models of items and weapons under names that start with "item_". The table pairs a
 * short name with a method that draws on a MeshKit, mostly from Weapons and Goods with their
 * paints filled in. AddModels gives the list a callback for each pair, and the callback hands the
 * drawing method to FigureModels.CreateItem.
 */
namespace Korvo.ContentBuilder.Models;

/// <summary>The models of simple items and weapons.</summary>
sealed class ItemModels : IModelProvider
{
    /// <summary>
    /// Goods.Wood fits Action&lt;MeshKit&gt; directly, but Goods.Chest needs a lambda even without
    /// arguments, because a method group can't leave out an optional parameter. Renaming an entry
    /// changes the name of its model.
    /// </summary>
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

    public void AddModels(ModelList all)
    {
        foreach (var (item, draw) in Items)
            all.Add("item_" + item, name => FigureModels.CreateItem(name, draw));
    }
}
