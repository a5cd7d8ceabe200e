namespace Korvo.Remote;

/// <summary>The player's heroes who are not on the field, and his spells. The opponent does not receive this.</summary>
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

    /// <summary>How many times the clan's boss has been wounded.</summary>
    [JsonProperty("bh")]
    public int BossWoundCount;

    /// <summary>A hero or a spell that the player can still use in the battle.</summary>
    public abstract class DeckSlot;
}

public sealed class BattlePlayerUnit : BattlePrivateModel.DeckSlot
{
    [JsonProperty("uid")]
    public string Id;

    /// <summary>The hero's health as a fraction, from 0 to 1.</summary>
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

    /// <summary>Seconds until the spell can be cast again.</summary>
    [JsonProperty("cd")]
    public float Cooldown;

    [JsonProperty("cnt")]
    public int Count;

    [JsonProperty("used")]
    public bool IsUsed;

    [JsonProperty("slt")]
    public int SlotIndex;
}
