namespace Korvo.UI;

using Korvo.Game.Shop;

/// <summary>"ShopStorage"</summary>
public sealed class ShopStorageSource(ShopStorage shopStorage) : DataSource<ShopStorage>(shopStorage);
