namespace Korvo.Battle;

using Korvo.Const.Battle;

/// <summary>Properties of the battle statuses.</summary>
public static class BattleStatusExtensions
{
    extension(BattleStatus status)
    {
        public bool IsFight => status is BattleStatus.UpdateStart or BattleStatus.Update or BattleStatus.UpdateEnd;

        /// <summary>The name of the status in messages of the interface.</summary>
        public string LowerName => $"{status}".ToLowerInvariant();
    }
}
