namespace Korvo.Game.InGameEvents;

using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>A battle pass of the old kind, which has only a shortcut and a popup.</summary>
public sealed class LegacyBattlePassInGameEvent : ClientInGameEvent
{
    public LegacyBattlePassInGameEvent(LegacyBattlePassSpecialEvent record, bool isVisible, InGameEventContext context)
        : base(record, isVisible, context)
    {
        EventConfig = context.Configs.LegacyBattlePassesConfig.GetConfigOrDefault(EventId);
    }

    /// <summary>The row of the battle pass. The popup is in the inherited one.</summary>
    [Unused]
    public new LegacyBattlePassConfig EventConfig { get; }
    public override string ShortcutWidget => "LegacyBattlePassShortcutWidget";

    public new sealed class Factory : Factory<LegacyBattlePassSpecialEvent, bool, LegacyBattlePassInGameEvent>;
}
