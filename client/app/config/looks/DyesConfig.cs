namespace Korvo.Settings.Content;

/// <summary>How dyes colour items.</summary>
public sealed class DyesConfig
{
    public List<DyeConfig> Dyes = [];

    public bool TryGetDye(string id, out DyeConfig config)
    {
        config = Dyes.Find(x => x.VisualId == id);
        return config != null;
    }
}
