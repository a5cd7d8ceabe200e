namespace Korvo.UI;

using Korvo.Game.Skins;

/// <summary>The data root "SkinStorage": the skins for gear.</summary>
public sealed class SkinStorageSource(SkinStorage skinStorage) : DataSource<SkinStorage>(skinStorage);
