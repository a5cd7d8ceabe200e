/*
 * Draws figures from the catalogue of looks into contact sheets, and so exercises the loading,
 * animation and portrait code of the game. A test turns looks and items into model strings, has
 * the studio load and render them, and releases each figure after its pictures. AddWorn and Add do
 * this for the common case of one picture per figure. Every test ends with SaveAndCheckForErrors,
 * because an error in the game is only logged and would otherwise go unnoticed. Icons differs, as
 * it reads finished pictures and loads no figures.
 */
namespace Korvo.Tests.Models;

using Korvo.ContentBuilder.Models;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Settings.Models;
using static FigureStudio;
using Look = Korvo.ContentBuilder.Models.Look;

/// <summary>
/// Builds all figures as the game does. The tests fail if the game logs an error. They also save pictures to look at:
/// the files "figures …" in artifacts/pictures.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class FigureSheetTests : IDisposable
{
    /// <summary>
    /// Must be the ID of a man, because the pictures of the rarities pass "false" for isWoman
    /// without asking the catalogue.
    /// </summary>
    const string Man = "hero_5";
    const string Woman = "hero_2";
    const int Width = 200;
    const int Height = 260;

    /// <summary>
    /// Field initializers run before the constructor body, so the game has started when the studio
    /// is created from it.
    /// </summary>
    readonly ClientServerPair _pair = new ClientServerPair(isDrawn: true).StartGame();
    readonly FigureStudio _room;

    public FigureSheetTests() => _room = new(_pair);

    static LookCatalog Book => SampleFigures.Looks;

    static IEnumerable<Look> GetLooks(LookKind kind) => Book.All.Where(look => look.Kind == kind);

    /// <summary>
    /// The first part of a look decides its slot. The list pattern leaves out looks without parts,
    /// for which an index would throw.
    /// </summary>
    static IEnumerable<Look> GetGearLooks(Slot slot) =>
        GetLooks(LookKind.Gear).Where(look => LookPart.CreateParts(look) is [var first, ..] && first.Slot == slot);

    /// <summary>
    /// One weapon for each animator suffix, the first in the order of the catalogue. Weapons
    /// without a suffix are left out. The query runs again at each access.
    /// </summary>
    static IEnumerable<Look> Weapons =>
        GetGearLooks(Slot.Weapon)
            .Where(look => LookPart.CreateParts(look)[0].AnimatorSuffix != null)
            .DistinctBy(look => LookPart.CreateParts(look)[0].AnimatorSuffix);

    public void Dispose() => _pair.Dispose();

    void SaveAndCheckForErrors(params ContactSheet[] sheets)
    {
        // The sheets are saved before the check, so the pictures can be looked at even when the
        // test fails.
        foreach (var sheet in sheets)
            sheet.Save();
        PlaySession.ThrowOnLoggedErrors(_pair);
    }

    /// <summary>Every person, from the front and from behind.</summary>
    [Fact]
    public void People()
    {
        var fronts = new ContactSheet("figures people", 9, Width, Height);
        var backs = new ContactSheet("figures people from behind", 9, Width, Height);
        foreach (var person in Book.All.Where(look => look.IsPerson))
        {
            // The figure is loaded once for both pictures and released after the second, before
            // the next person is loaded.
            var figure = _room.LoadFigure(_room.CreateModelString(person.Id), person.IsWoman);
            fronts.AddPicture(person.Id, RenderFigures(figure, Width, Height, visibleHeight: 2.7f));
            backs.AddPicture(person.Id, RenderFigures(figure, Width, Height, yaw: 140, visibleHeight: 2.7f));
            figure.ReleaseModel();
        }
        SaveAndCheckForErrors(fronts, backs);
    }

    /// <summary>Every item, worn by a man and by a woman.</summary>
    [Fact]
    public void Gear()
    {
        var sheet = new ContactSheet("figures gear", 10, Width, Height);
        const string Banner = "labyrinth"; // No item. Whoever leads a squad through the labyrinth carries it.
        var items = GetLooks(LookKind.Gear).Where(look => look.Id != Banner);
        foreach (var item in items)
        {
            AddWorn(sheet, item.Id, Man, CreateItem(item.Id));
            // The caption is empty because the item's name is already on the picture to the left.
            // With 10 columns, a row shows five such pairs.
            AddWorn(sheet, "", Woman, CreateItem(item.Id), yaw: -35);
        }
        SaveAndCheckForErrors(sheet);
    }

    /// <summary>
    /// Every hairstyle under three helmets, and every build in three suits of armour. The last suit has the simple form
    /// that battles use.
    /// </summary>
    [Fact]
    public void Outfits()
    {
        // These lists are arrays because the loop below needs their lengths and picks entries by
        // index.
        var helmets = GetGearLooks(Slot.Helmet).ToArray();
        var armours = GetGearLooks(Slot.Armor).ToArray();
        var heroes = GetLooks(LookKind.Hero).ToArray();
        var sheet = new ContactSheet("figures outfits", 9, Width, Height);
        // Round 0 shows the front, round 1 the back, and round 2 the front again with fewer
        // details.
        for (int round = 0; round < 3; round++)
            foreach (var (i, hero) in heroes.Index())
            {
                // The helmets change in larger steps than the armour, so that they meet different suits.
                const int HelmetsPerRound = 3;
                // The hero with index 4 gets the helmets 4, 7 and 10 and the suits 4, 5 and 6 in
                // the three rounds. The remainder wraps the index around at the end of each list.
                var helmet = helmets[(i + HelmetsPerRound * round) % helmets.Length];
                var armour = armours[(i + round) % armours.Length];
                bool isFromBehind = round == 1;
                const int FewerDetails = 0;
                const int AllDetails = -1;
                var options = new AdditionalUnitLoadSettings(lodLevel: round == 2 ? FewerDetails : AllDetails);
                Add(
                    sheet,
                    hero.Id,
                    _room.CreateModelString(hero.Id, options, CreateItem(helmet.Id), CreateItem(armour.Id)),
                    hero.IsWoman,
                    yaw: isFromBehind ? 125 : 25
                );
            }
        SaveAndCheckForErrors(sheet);
    }

    /// <summary>Every rarity, dye, pattern and skin, and every helmet with an open visor.</summary>
    [Fact]
    public void Customised()
    {
        var sheet = new ContactSheet("figures customised", 9, Width, Height);
        // The order of the catalogue decides which items are used: the last suit for rarities and
        // most skins, the first one for dyes.
        string armour = GetGearLooks(Slot.Armor).Last().Id;
        string robe = GetGearLooks(Slot.Armor).First().Id;
        string shield = GetGearLooks(Slot.Shield).Last().Id;
        // The range leaves out the lowest and the highest value of the enum.
        foreach (var rarity in Enum.GetValues<Rarity>()[1..^1])
            Add(
                sheet,
                $"{rarity}",
                _room.CreateModelString(Man, CreateItem(armour, rarity), CreateItem(Weapons.First().Id, rarity)),
                false,
                20
            );
        // Dyes without colour sets are skipped.
        foreach (var dye in BuiltContent.ClientConfigs.DyesConfig.Dyes.Where(dye => dye.ColorSets.Count > 0))
            AddWorn(
                sheet,
                dye.VisualId,
                Woman,
                new() { ModelVisualId = robe, Dyes = [new() { DyeVisualId = dye.VisualId }] }
            );
        // Patterns without a left half are skipped, and the rest are shown on the same shield.
        var patterns = BuiltContent.ClientConfigs.ShieldPatternsConfig.Patterns.Where(pattern =>
            pattern.LeftPattern != null
        );
        foreach (var pattern in patterns)
            AddWorn(
                sheet,
                pattern.VisualId,
                Man,
                new() { ModelVisualId = shield, PatternId = pattern.VisualId },
                yaw: -50
            );
        foreach (var skin in BuiltContent.ClientConfigs.Skins.Skins)
        {
            // A skin cannot be shown alone, so the slot of its first part decides what the man
            // wears: a helmet for plumes and helmets, otherwise the suit of armour. Cloaks are
            // turned to be seen from behind.
            var slot = LookPart.CreateParts(Book[skin.Id])[0].Slot;
            string wearer = slot is Slot.Plume or Slot.Helmet ? GetGearLooks(Slot.Helmet).Last().Id : armour;
            AddWorn(
                sheet,
                skin.Id,
                Man,
                new() { ModelVisualId = wearer, SkinsVisualIds = [skin.Id] },
                yaw: slot == Slot.Cloak ? 140 : 35
            );
        }
        // The two loops are nested, so the pictures of one helmet on both heroes are next to each
        // other.
        foreach (var helmet in GetGearLooks(Slot.Helmet))
        foreach (string hero in (string[])["hero_3", "hero_1"])
            Add(
                sheet,
                helmet.Id + " open",
                _room.CreateModelString(
                    hero,
                    new AdditionalUnitLoadSettings(isNeedOpenVisor: true),
                    CreateItem(helmet.Id)
                ),
                Book[hero].IsWoman,
                30
            );
        SaveAndCheckForErrors(sheet);
    }

    /// <summary>Every animation, at several moments.</summary>
    [Fact]
    public void Moves()
    {
        const int moments = 6;
        // The unarmed woman comes first, then the man with each kind of weapon, then one unit for
        // each animator suffix. The order matters, because a clip is shown with the first figure
        // that has it.
        var fighters = Weapons
            .Select(weapon =>
                (
                    Name: LookPart.CreateParts(weapon)[0].AnimatorSuffix,
                    Model: _room.CreateModelString(Man, CreateItem(weapon.Id))
                )
            )
            .Concat(
                GetLooks(LookKind.Unit)
                    .Where(look => look.AnimatorSuffix != null)
                    .DistinctBy(look => look.AnimatorSuffix)
                    .Select(look => (look.AnimatorSuffix, _room.CreateModelString(look.Id)))
            )
            .Prepend(("unarmed", _room.CreateModelString(Woman)));
        var sheet = new ContactSheet("figures moves", 2 * moments, 160, 160);
        // Add returns false for a clip that is already in the set. The filter below therefore
        // changes the set while it runs, and its result must be enumerated just once.
        var shown = new HashSet<string>();
        foreach (var (name, model) in fighters)
        {
            // The name "unarmed" marks the one figure that is a woman. It must match the name
            // given in Prepend.
            var figure = _room.LoadFigure(model, isWoman: name == "unarmed");
            var animator = figure.DummyObject.GetComponent<Animator>();
            // Shows each clip once, but an attack with every weapon.
            var states = animator.Controller.States.Where(state =>
                shown.Add(state.Clip.Name) || state.Name == "Attack"
            );
            foreach (var state in states)
                for (int i = 0; i < moments; i++)
                {
                    // A looping clip is divided by 6, giving 0 to 5/6, because its end looks like
                    // its beginning. Other clips are divided by 5.01, so the last picture is at 5
                    // / 5.01 = 0.998, just before the end.
                    animator.Play(state.Name, i / (state.Clip.Loops ? moments : moments - 0.99f));
                    // Advancing by no time applies the chosen moment to the figure without moving
                    // past it.
                    animator.Advance(0);
                    sheet.AddPicture(
                        i == 0 ? $"{name} {state.Name}" : "",
                        RenderFigures(figure, 160, 160, yaw: 55, visibleHeight: 2.7f)
                    );
                }
            figure.ReleaseModel();
        }
        SaveAndCheckForErrors(sheet);
    }

    /// <summary>The portrait of every person.</summary>
    [Fact]
    public void Portraits()
    {
        var sheet = new ContactSheet("figures portraits", 9, 200, 200);
        var presets = Scenes.Active.Container.Resolve<UnitAvatarMaking.PhotoDatabase>().CharacterPresets;
        var weapons = Weapons.ToArray();
        foreach (var (i, person) in Book.All.Where(look => look.IsPerson).Index())
        {
            bool isHero = person.Kind == LookKind.Hero;
            // The weapons repeat when there are more people than weapons, so neighbours on the
            // sheet hold different ones as long as there are several.
            var weapon = weapons[i % weapons.Length];
            string moves = LookPart.CreateParts(weapon)[0].AnimatorSuffix;
            // A hero's preset follows from the animator suffix of the weapon, with "long_sword"
            // for suffixes that are not listed. Everyone else gets "Default".
            string preset = !isHero
                ? "Default"
                : moves switch
                {
                    "bow" => "archer",
                    "spear" => "pikeman",
                    "crossbow" => moves,
                    "staff" => "one_hand_staff",
                    _ => "long_sword",
                };
            // A preset that is missing from the game's database fails here under its own name,
            // before the portrait is made.
            Assert.Contains(presets, x => x.RoleId == preset);
            // The rarity changes from person to person: index 0 gets 1, index 7 gets 8, and index
            // 8 starts again at 0. The visual ID stays empty for people who are not heroes.
            var photo = _room.RenderPortrait(
                new()
                {
                    ModelName = _room.CreateModelString(person.Id, CreateItem(weapon.Id)),
                    VisualId = isHero ? person.Id : "",
                    Rarity = (Rarity)((i + 1) % 9),
                    PhotoPresetId = preset,
                    AnimatorOverride = person.IsWoman ? "Female" : "",
                }
            );
            // The cast throws if the portrait is not a sprite, so a missing or different kind of
            // picture does not pass silently.
            sheet.AddPicture($"{person.Id} {preset}", ((Sprite)photo.TextureObject).ToPng());
        }
        SaveAndCheckForErrors(sheet);
    }

    /// <summary>The built icons of all people, monsters and items.</summary>
    [Fact]
    public void Icons()
    {
        var sheet = new ContactSheet("figures icons", 13, 140, 140);
        // People are looked up by the name of their portrait, everything else by its own ID. Skins
        // are left out.
        foreach (var look in Book.All.Where(look => look.Kind != LookKind.Skin))
            sheet.AddPicture(
                look.Id.Replace("chr_", "").Replace("wpn_", ""),
                BuiltContent.ReadAssetBytes(look.IsPerson ? LookPictures.GetPortraitName(look.Id) : look.Id)
            );
        SaveAndCheckForErrors(sheet);
    }

    /// <summary>
    /// Asks the catalogue whether the hero is a woman, so callers give just the ID.
    /// </summary>
    void AddWorn(ContactSheet sheet, string caption, string hero, BattleVisualDto worn, float yaw = 20) =>
        Add(sheet, caption, _room.CreateModelString(hero, worn), Book[hero].IsWoman, yaw);

    void Add(ContactSheet sheet, string caption, string model, bool isWoman, float yaw)
    {
        var figure = _room.LoadFigure(model, isWoman);
        sheet.AddPicture(caption, RenderFigures(figure, Width, Height, yaw));
        // Released right after the picture, so that figures do not pile up over a long sheet.
        figure.ReleaseModel();
    }
}
