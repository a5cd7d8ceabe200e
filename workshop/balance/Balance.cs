namespace Korvo.Workshop;

using Korvo.Battle;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using static Korvo.Game.DTO.ArtifactType;

/// <summary>Plays the missions of the story with the heroes that the tables expect there, placed without any cunning.</summary>
public sealed class Balance(GameContent content)
{
    /// <summary>Gear that is so many missions old must no longer do.</summary>
    public const int Outdated = 5;

    /// <summary>The heroes in the order in which they join, and the types of gear that suit them.</summary>
    static readonly (string Hero, ArtifactType[] Types)[] Company =
    [
        ("hero_1", [Wpn_Bow, Armor_Light_Helmet, Armor_Light_Body]),
        ("hero_3", [Wpn_Mace, Wpn_Shield, Armor_Medium_Helmet, Armor_Medium_Body, Armor_Heavy_Helmet, Armor_Heavy_Body]),
        ("hero_5", [Wpn_Sword, Wpn_Shield, Armor_Medium_Helmet, Armor_Medium_Body, Armor_Heavy_Helmet, Armor_Heavy_Body]),
        ("hero_6", [Wpn_Staff, Armor_Cloth_Helmet, Armor_Cloth_Body]),
        ("hero_12", [Wpn_Knife, Armor_Light_Helmet, Armor_Light_Body]),
    ];

    readonly PlayerDTO _start = content.NewPlayer().Player;

    /// <summary>In their order, without those that lie beside the way.</summary>
    public List<MissionDTO> Story { get; } = [.. content.Rules.Battle.Expectations.Keys.Select(content.Config.GetMission)];

    /// <summary>The expected heroes of one mission of the story, in the gear of another.</summary>
    public Party PartyAt(int mission, int gearOf)
    {
        var (expected, gear) = (ExpectedAt(mission), ExpectedAt(gearOf));
        return new(1, [.. Company.Take(expected.Heroes).Select(one => Hero(one.Hero, one.Types, expected.Level, gear))], Story[mission].DeckSizeUnit);
    }

    /// <summary>The share of the battles that are won, and the seconds that their fights take on average.</summary>
    public (float Won, float Seconds) Try(MissionDTO mission, Party party, int battles)
    {
        var plan = content.PlanOf(mission, party, "trial", seed: 0);
        var ends = Enumerable.Range(0, battles).Select(seed => Play(plan with { Seed = seed })).ToList();
        return (ends.Average(end => end.Winner == BattleTeamEnum.TEAM_ONE ? 1f : 0), ends.Average(end => (float)end.StepId) / Fight.StepsPerSecond);
    }

    /// <summary>From the first snapshot to the last.</summary>
    public Battle Play(BattlePlan plan, Action<Battle> watch = null)
    {
        var battle = new Battle(plan, content.Rules.Battle);
        while (battle.Status != BattleStatus.End)
        {
            if (battle.Fight == null) battle.Sides.ForEach(battle.Hurry);
            battle.Step();
            watch?.Invoke(battle);
        }
        return battle;
    }

    Expectation ExpectedAt(int mission) => content.Rules.Battle.Expectations[Story[mission].Id];

    Fighter Hero(string id, ArtifactType[] types, int level, Expectation gear)
    {
        var hero = Json.Copy(_start.Deck.Find(one => one.TemplateId == id));
        var first = _start.Inventory.FindAll(item => hero.EquippedArtifacts.Contains(item.Id));
        (hero.Level, hero.Star) = (level, content.Rules.HeroStars.Find(star => star.MaxLevel >= level).Star);
        HeroRules.Apply(hero, first, content.Rules, content.Config);
        var worn = gear.GearLevel == 0 ? first :
        [
            .. from item in content.Config.ItemArtifacts
               where item.Level <= gear.GearLevel && item.Rarity <= gear.GearRarity && Suits(item)
               group item by item.Slot into slot
               let best = slot.MaxBy(item => (item.Level, item.Rarity))
               select new InventoryItemDto { Id = best.ID, TemplateId = best.ID, Types = ItemType.ITEM },
        ];
        HeroRules.Apply(hero, worn, content.Rules, content.Config);
        return content.FighterOf(hero, worn);

        bool Suits(ItemArtifactDTO item) => item.Slot switch
        {
            ArtifactSlot.RING => hero.IsCanUseRing,
            ArtifactSlot.AMULET => hero.IsCauUseAmulet,
            _ => types.Contains(item.Type) && (item.Slot != ArtifactSlot.MAIN_HAND || item.UnitRole == hero.UnitRole.Id),
        };
    }
}
