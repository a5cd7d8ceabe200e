/*
 * Presents ShopStorage as a data root; the base class does the work.
 */
namespace Korvo.UI;

using Korvo.Game.Shop;

public sealed class ShopStorageSource(ShopStorage shopStorage) : DataSource<ShopStorage>(shopStorage);
