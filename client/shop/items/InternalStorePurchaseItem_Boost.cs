namespace Korvo.Game.Shop.Items;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>A boost for a building, as the shop sells it.</summary>
public sealed class InternalStorePurchaseItem_Boost(InGameStore entry, ItemFactory itemFactory) : InternalStorePurchaseItem(entry, itemFactory);
