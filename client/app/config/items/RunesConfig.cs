namespace Korvo.Settings.Content;

/// <summary>The texts, icons and sounds of runes.</summary>
public sealed class RunesConfig
{
    public List<RuneConfig> Runes = [];

    public bool TryGetRune(string id, out RuneConfig config)
    {
        config = Runes.Find(x => x.VisualId == id);
        return config != null;
    }
}

public sealed class RuneConfig : ImprovementConfig;
