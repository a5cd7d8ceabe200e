/*
 * Models quest goals as a small class hierarchy. The base class holds the kind of goal and the
 * required count, and each subclass adds the filters for its kind, if it has any. The Type value
 * selects the subclass through the Variant attributes, so a new subclass needs its own
 * QuestTargetType there. Some kinds, such as Login, have no subclass here.
 */
namespace Korvo.Game.DTO.Quests;

/// <summary>The goal of a quest, and how often it must be reached. Empty members and 0 match everything.</summary>
[Discriminator("Type")]
public class BaseQuestTarget
{
    public QuestTargetType Type;
    public long RequiredCount;
}

[Variant(QuestTargetType.Item_craft)]
public sealed class CraftQuest : BaseQuestTarget
{
    public string RecipeTemplateId;
    public string TemplateId;
    public ItemType ItemType;
    public Rarity RarityType;
    public ArtifactType ArtifactType;
    public int Level;
}

[Variant(QuestTargetType.Item_equip)]
public sealed class EquipQuest : BaseQuestTarget
{
    public string TemplateId;
    public ArtifactType ArtifactType;
    public Rarity RarityType;
    public string HeroTemplateId;
}

[Variant(QuestTargetType.Item_sell)]
public sealed class SellItemQuest : BaseQuestTarget
{
    public string TemplateId;
    public ItemType ItemType;
    public Rarity RarityType;
    public ArtifactType ArtifactType;
    public int Level;
    public SellType SellType;
}

/// <summary>The price at which an item must be sold to a citizen to count for the quest.</summary>
public enum SellType
{
    /// <summary>
    /// Zero is also the default of the field, so a goal that sets no SellType accepts sales at any
    /// price.
    /// </summary>
    ANY = 0,
    DISCOUNT = 1,
    PRICE_INCREASE = 2,
}

/// <summary>
/// Winning and losing share this class, so only Type tells them apart: 7 is a win, 8 a loss.
/// </summary>
[Variant(QuestTargetType.Battle_win, QuestTargetType.Battle_lose)]
public sealed class BattleQuest : BaseQuestTarget
{
    public string MissionTemplateId;
    public BattleType BattleType;
}

[Variant(QuestTargetType.Build_level)]
public sealed class BuildQuest : BaseQuestTarget
{
    public string TemplateId;
}

/// <summary>
/// Three kinds of goal share these fields. Check Type to know whether level, star or rarity is
/// meant.
/// </summary>
[Variant(QuestTargetType.Unit_level, QuestTargetType.Unit_star, QuestTargetType.Unit_rarity)]
public sealed class UpgradeUnitQuest : BaseQuestTarget
{
    public string HeroTemplateId;
}

[Variant(QuestTargetType.Learn_tech)]
public sealed class TechnologyQuest : BaseQuestTarget
{
    public string TemplateId;
}

[Variant(QuestTargetType.Quest_complete)]
public sealed class CompletedQuest : BaseQuestTarget
{
    public string TemplateId;
    /// <summary>
    /// Separate from the inherited RequiredCount; setting one does not change the other.
    /// </summary>
    public long Count;
}

[Variant(QuestTargetType.Tower_level)]
public sealed class TowerQuest : BaseQuestTarget
{
    public long RequiredLevel;
}

[Variant(QuestTargetType.Grind_battle_win)]
public sealed class GrindBattleQuest : BaseQuestTarget
{
    public string TemplateId;
    public int Difficulty;
}

[Variant(QuestTargetType.Get_citizen_gold)]
public sealed class CitizenGoldQuest : BaseQuestTarget;

[Variant(QuestTargetType.Buy_shop_item)]
public sealed class ShopItemQuest : BaseQuestTarget;

[Variant(QuestTargetType.Clan_boss)]
public sealed class ClanBossQuest : BaseQuestTarget;
