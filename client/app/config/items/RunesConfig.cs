namespace Korvo.Settings.Content;

/// <summary>How runes look and sound.</summary>
public sealed class RunesConfig
{
    public List<RuneConfig> Runes = [];

    public bool TryGetRune(string id, out RuneConfig config)
    {
        config = Runes.Find(x => x.VisualId == id);
        return config != null;
    }
}

/// <summary>The look of one rune.</summary>
public sealed class RuneConfig : ImprovementConfig;
