namespace Korvo.Game.Player;

/// <summary>The characteristics of a unit in battle as plain fields.</summary>
[Unused]
public sealed class Characteristic
{
    public int HP;

    /// <summary>The minimum and the maximum.</summary>
    public int[] Damage = [0, 0];
    public float AttackSpeed;
    public float MoveSpeed;
    public int AttackRange;
    public int Armor;
    public float ArmorPercent;
    public float Accuracy;
    public float Dodge;
    public float Energy;
    public float EnergyHit;
    public float EnergyHitted;
    public int SpawnPrice;

    public int DamageMin => Damage[0];
    public int DamageMax => Damage[1];
    public string DamageText => $"{DamageMin} - {DamageMax}";

    /// <summary>
    /// Copies the characteristics. The copy uses the same damage array, which is safe because <see cref="Plus"/>
    /// creates a new one.
    /// </summary>
    public static Characteristic Clone(Characteristic characteristic)
    {
        var clone = (Characteristic)characteristic.MemberwiseClone();
        clone.Damage ??= [0, 0];
        return clone;
    }

    /// <summary>Adds the other characteristics to this object, and returns it.</summary>
    public Characteristic Plus(Characteristic other)
    {
        Damage = [DamageMin + other.DamageMin, DamageMax + other.DamageMax];
        HP += other.HP;
        Armor += other.Armor;
        AttackRange += other.AttackRange;
        SpawnPrice += other.SpawnPrice;
        AttackSpeed += other.AttackSpeed;
        MoveSpeed += other.MoveSpeed;
        ArmorPercent += other.ArmorPercent;
        Accuracy += other.Accuracy;
        Dodge += other.Dodge;
        Energy += other.Energy;
        EnergyHit += other.EnergyHit;
        EnergyHitted += other.EnergyHitted;
        return this;
    }
}
