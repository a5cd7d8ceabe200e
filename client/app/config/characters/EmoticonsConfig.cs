/*
 * Finds an emoticon by id, going through the list in its stored order; SortOrder plays no part in
 * the search.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The emoticons that players can show each other in battle.</summary>
public sealed class EmoticonsConfig
{
    public List<EmoticonConfig> Emoticons = [];

    /// <summary>
    /// On a miss, config is null and the result is false.
    /// </summary>
    public bool TryGetConfig(string id, out EmoticonConfig config)
    {
        config = Emoticons.Find(x => x.Id == id);
        return config != null;
    }
}

public sealed class EmoticonConfig : ConfigEntry
{
    public string Id;
    public ContentReference Icon;
    public ContentReference AnimatedTemplate;
    public int SortOrder;
}
