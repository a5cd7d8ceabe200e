namespace Korvo.UI;

using Korvo.Battle;

/// <summary>The data root "EmoticonsStorage": the emoticons that players can send in a battle.</summary>
public sealed class EmoticonsStorageSource(EmoticonsStorage emoticonsStorage)
    : DataSource<EmoticonsStorage>(emoticonsStorage);
