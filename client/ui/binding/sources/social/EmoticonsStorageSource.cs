namespace Korvo.UI;

using Korvo.Battle;

/// <summary>"EmoticonsStorage": the faces that players show each other.</summary>
public sealed class EmoticonsStorageSource(EmoticonsStorage emoticonsStorage)
    : DataSource<EmoticonsStorage>(emoticonsStorage);
