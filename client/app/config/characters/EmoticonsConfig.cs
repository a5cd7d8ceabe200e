namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The faces that players can show each other in battle.</summary>
public sealed class EmoticonsConfig
{
    public List<EmoticonConfig> Emoticons = [];

    public bool TryGetConfig(string id, out EmoticonConfig config)
    {
        config = Emoticons.Find(x => x.Id == id);
        return config != null;
    }
}

/// <summary>One face.</summary>
public sealed class EmoticonConfig : ConfigEntry
{
    public string Id;
    public ContentReference Icon;
    public ContentReference AnimatedTemplate;
    public int SortOrder;
}
