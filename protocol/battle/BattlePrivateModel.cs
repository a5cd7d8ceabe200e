namespace Korvo.Remote;

/// <summary>The player's own heroes and spells during a battle, which the opponent does not get to see.</summary>
public sealed class BattlePrivateModel : RemoteModel
{
    [JsonProperty("i")]
    public long I;

    [JsonProperty("s")]
    public List<BattlePlayerSpell> Spells;

    [JsonProperty("u")]
    public List<BattlePlayerUnit> Units;

    [JsonProperty("da")]
    public float DeckActiveCD;

    [JsonProperty("dd")]
    public float DeckAdditiveCD;

    [JsonProperty("mu")]
    public int MaxUnits;

    [JsonProperty("bh")]
    public int BossWoundCount;

    /// <summary>What the player holds in one slot of the battle's deck.</summary>
    public abstract class DeckSlot;
}

public sealed class BattlePlayerUnit : BattlePrivateModel.DeckSlot
{
    [JsonProperty("uid")]
    public string Id;

    [JsonProperty("hp")]
    public float HP;

    [JsonProperty("en")]
    public float Energy;

    [JsonProperty("r")]
    public int Rating;

    [JsonProperty("sc")]
    public float Scale;
}

public sealed class BattlePlayerSpell : BattlePrivateModel.DeckSlot
{
    [JsonProperty("id")]
    public string Id;

    [JsonProperty("aid")]
    public string SpellConteinerId;

    [JsonProperty("cd")]
    public float Cooldown;

    [JsonProperty("cnt")]
    public int Count;

    [JsonProperty("used")]
    public bool IsUsed;

    [JsonProperty("slt")]
    public int SlotIndex;
}
