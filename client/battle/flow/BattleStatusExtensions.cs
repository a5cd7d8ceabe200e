namespace Korvo.Battle;

using Korvo.Const.Battle;

public static class BattleStatusExtensions
{
    extension(BattleStatus status)
    {
        public bool IsFight => status is BattleStatus.UpdateStart or BattleStatus.Update or BattleStatus.UpdateEnd;

        /// <summary>The name of the status in UI messages.</summary>
        public string LowerName => $"{status}".ToLowerInvariant();
    }
}
