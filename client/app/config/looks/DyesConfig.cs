/*
 * Finds a dye by VisualId.
 */
namespace Korvo.Settings.Content;

public sealed class DyesConfig
{
    public List<DyeConfig> Dyes = [];

    /// <summary>
    /// False and a null config if the id is unknown.
    /// </summary>
    public bool TryGetDye(string id, out DyeConfig config)
    {
        config = Dyes.Find(x => x.VisualId == id);
        return config != null;
    }
}
