namespace Korvo.MiniGame;

using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>The piece that stands for an item at the forge.</summary>
public class MiniGameItemConfig : ISearchable, IShowable
{
    public string BaseId = "";

    /// <summary>The piece's template.</summary>
    public ContentReference Prefab = new("");
    public MiniGameItemSoundEvent[] SoundEvents = [];

    [Unused]
    public string[] ReturnPropertyNames() => [BaseId];

    [Unused]
    public string[] ReturnStringArray() => ["BaseId", "Prefab"];
}

/// <summary>
/// Something that can be made at the forge, and how it wants to be treated. Temperatures are in degrees.
/// </summary>
public sealed class MiniGameMainItemConfig : MiniGameItemConfig
{
    public List<MiniGameItemStatesConfig> StatesByCraftProgress = [];

    /// <summary>Lost with each strike.</summary>
    public float HitCoolingDegreeValue = 15;

    /// <summary>The hottest that it can be.</summary>
    public float MaxHeatDegreeValue = 900;

    /// <summary>At which it is best forged.</summary>
    public float PerfectHeatDegreeValue = 900;

    /// <summary>Below this, neither air nor strikes cool it.</summary>
    public int LowestHeatBorderValue = 700;

    /// <summary>So far from the perfect heat, a strike is worth one less.</summary>
    public float HeatRarityChangeDegreeValue = 200;

    /// <summary>So far from the perfect heat, a strike no longer shapes it.</summary>
    public float HeatProgressChangeDegreeValue = 300;

    /// <summary>What a strike on the marked point is worth.</summary>
    public float HitPointSuccessHitValue = 2;

    /// <summary>What a strike beside the marked point is worth.</summary>
    public float HitPointFailHitValue = 1;

    /// <summary>How much of the work one strike does at the perfect heat.</summary>
    public float PersonalProgressIndex = 0.07f;

    /// <summary>How much of a rarity a strike earns for what it is worth.</summary>
    public float PersonalRarityIndex = 0.1f;

    /// <summary>How much of a rarity each step of the assembly earns.</summary>
    public float AssembleStepRarityAdd = 0.05f;
}

/// <summary>From some mastery of the recipe on, its stages are these.</summary>
public struct MiniGameItemStatesConfig
{
    public float ProgressBorderValue;
    public string StatesTemplate;
}

public struct MiniGameItemSoundEvent
{
    public ItemSoundType Type;
    public EventReference SoundEvent;
}

/// <summary>One kind of piece of a run.</summary>
public sealed class ConfigResultItemData
{
    public MiniGameItemConfig Item;
    public long Count;
}

/// <summary>All pieces of a run.</summary>
public sealed class ConfigResultItemsData
{
    public List<ConfigResultItemData> Items;
    public ConfigResultItemData MainItem;
    public string StatesTemplateId;

    public bool IsHaveOnlyMain => Items.Count == 0;
}
