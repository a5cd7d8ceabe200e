namespace Korvo.MiniGame;

using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>The model and sounds that an item has at the forge.</summary>
public class MiniGameItemConfig : ISearchable, IShowable
{
    public string BaseId = "";

    /// <summary>The template of the model.</summary>
    public ContentReference Prefab = new("");
    public MiniGameItemSoundEvent[] SoundEvents = [];

    [Unused]
    public string[] ReturnPropertyNames() => [BaseId];

    [Unused]
    public string[] ReturnStringArray() => ["BaseId", "Prefab"];
}

/// <summary>The settings for an item that can be made at the forge. Temperatures are in degrees.</summary>
public sealed class MiniGameMainItemConfig : MiniGameItemConfig
{
    public List<MiniGameItemStatesConfig> StatesByCraftProgress = [];

    /// <summary>The degrees by which each hit cools the item.</summary>
    public float HitCoolingDegreeValue = 15;

    /// <summary>The highest temperature of the item.</summary>
    public float MaxHeatDegreeValue = 900;

    /// <summary>The best temperature for forging.</summary>
    public float PerfectHeatDegreeValue = 900;

    /// <summary>Below this temperature, neither the air nor hits cool the item.</summary>
    public int LowestHeatBorderValue = 700;

    /// <summary>At this difference from the perfect temperature, the value of a hit is lower by 1.</summary>
    public float HeatRarityChangeDegreeValue = 200;

    /// <summary>At this difference from the perfect temperature, a hit no longer adds any progress.</summary>
    public float HeatProgressChangeDegreeValue = 300;

    /// <summary>The value of a hit on the marked point.</summary>
    public float HitPointSuccessHitValue = 2;

    /// <summary>The value of a hit beside the marked point.</summary>
    public float HitPointFailHitValue = 1;

    /// <summary>The progress that a hit adds at the perfect temperature. The item is finished at 1.</summary>
    public float PersonalProgressIndex = 0.07f;

    /// <summary>The rarity that a hit adds for each point of its value. 1 is a whole rarity level.</summary>
    public float PersonalRarityIndex = 0.1f;

    /// <summary>The rarity that each step of the assembly adds.</summary>
    public float AssembleStepRarityAdd = 0.05f;
}

/// <summary>The stages for a recipe that was crafted at least a certain number of times.</summary>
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

/// <summary>A type of item in a run, with the number of these items.</summary>
public sealed class ConfigResultItemData
{
    public MiniGameItemConfig Item;
    public long Count;
}

/// <summary>The pieces that the player works on during one run in the forge.</summary>
public sealed class ConfigResultItemsData
{
    public List<ConfigResultItemData> Items;
    public ConfigResultItemData MainItem;
    public string StatesTemplateId;

    public bool IsHaveOnlyMain => Items.Count == 0;
}
