namespace Korvo.Settings.Content;

/// <summary>How enchantments look and sound.</summary>
public sealed class EnchantsConfig
{
    public List<EnchantConfig> Enchants = [];

    public bool TryGetEnchant(string id, out EnchantConfig config)
    {
        config = Enchants.Find(x => x.VisualId == id);
        return config != null;
    }
}

/// <summary>The look of one enchantment.</summary>
public sealed class EnchantConfig : ImprovementConfig;
