/*
 * Supplies PremiumStorage as a data root and adds nothing to DataSource's behaviour.
 */
namespace Korvo.UI;

using Korvo.Game.Player;

public sealed class PremiumStorageSource(PremiumStorage premiumStorage) : DataSource<PremiumStorage>(premiumStorage);
