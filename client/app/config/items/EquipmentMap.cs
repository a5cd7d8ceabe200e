namespace Korvo.Settings.Content;

using Korvo.Game.DTO;

/// <summary>The types of items that a hero can wear with each type of weapon.</summary>
public sealed class EquipmentMap
{
    public List<EquipmentData> Weapons = [];

    /// <summary>The entries of <see cref="Weapons"/>, by their type.</summary>
    readonly Dictionary<ArtifactType, EquipmentData> _artifactTypeCahce = [];

    public bool IsitemCompatibleWithWeapon(ArtifactType weaponType, ArtifactType itemType, out bool isRecommended)
    {
        if (!_artifactTypeCahce.TryGetValue(weaponType, out var weapon))
        {
            weapon = Weapons.Find(x => x.ArtifactType == weaponType);
            _artifactTypeCahce[weaponType] = weapon;
        }

        if (weapon == null)
        {
            isRecommended = false;
            return false;
        }
        isRecommended = weapon.IsRecommended(itemType);
        return isRecommended || weapon.IsCompatible(itemType);
    }
}

/// <summary>The items for one type of weapon. Recommended types are also compatible.</summary>
public sealed class EquipmentData : ConfigEntry
{
    public ArtifactType ArtifactType;
    public List<ArtifactType> RecomendedItems = [];
    public List<ArtifactType> CompatibleItems = [];

    HashSet<ArtifactType> _recommendedCache;
    HashSet<ArtifactType> _compatibleCache;

    public bool IsRecommended(ArtifactType artifactType) =>
        (_recommendedCache ??= [.. RecomendedItems]).Contains(artifactType);

    public bool IsCompatible(ArtifactType artifactType) =>
        (_compatibleCache ??= [.. CompatibleItems]).Contains(artifactType);
}
