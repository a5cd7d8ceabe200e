/*
 * Finds an enchantment's visuals by VisualId.
 */
namespace Korvo.Settings.Content;

/// <summary>The texts, icons and sounds of enchantments.</summary>
public sealed class EnchantsConfig
{
    public List<EnchantConfig> Enchants = [];

    /// <summary>
    /// Gives false and a null config for an unknown id.
    /// </summary>
    public bool TryGetEnchant(string id, out EnchantConfig config)
    {
        config = Enchants.Find(x => x.VisualId == id);
        return config != null;
    }
}

/// <summary>
/// Adds nothing to the fields of ImprovementConfig.
/// </summary>
public sealed class EnchantConfig : ImprovementConfig;
