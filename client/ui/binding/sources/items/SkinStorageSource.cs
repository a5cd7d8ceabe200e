namespace Korvo.UI;

using Korvo.Game.Skins;

/// <summary>"SkinStorage": looks for equipment.</summary>
public sealed class SkinStorageSource(SkinStorage skinStorage) : DataSource<SkinStorage>(skinStorage);
