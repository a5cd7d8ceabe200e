namespace Korvo.Battle;

using Korvo.Const.Battle;

/// <summary>What the statuses of a battle have in common.</summary>
public static class BattleStatusExtensions
{
    extension(BattleStatus status)
    {
        public bool IsFight => status is BattleStatus.UpdateStart or BattleStatus.Update or BattleStatus.UpdateEnd;

        /// <summary>As messages of the interface name it.</summary>
        public string LowerName => $"{status}".ToLowerInvariant();
    }
}
