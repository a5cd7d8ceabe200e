namespace Korvo.Engine;

/// <summary>The unchanged bytes of a file, for example a text, a table or a sound bank.</summary>
public sealed class TextAsset(string name, byte[] bytes)
{
    string _text;

    public string Name { get; } = name;
    public byte[] Bytes { get; } = bytes;
    public string Text => _text ??= System.Text.Encoding.UTF8.GetString(Bytes).TrimStart('\uFEFF');

    public override string ToString() => Name;

    internal sealed class Loader : IContentLoader
    {
        public bool CanLoad(Type assetType) => assetType == typeof(TextAsset);

        public object Load(ContentFile file, Type assetType) => new TextAsset(file.Address, file.Bytes);
    }
}
