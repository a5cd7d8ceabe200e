namespace Korvo.App;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;

/// <summary>Stands on a battle's canvas, where the panels of the fighters belong, and names what the battle's services need of it.</summary>
public sealed class BattleUiLinks : Component
{
    ContentReference _unitIndicators, _damageIndicator, _buffIndicator;

    public Camera Camera2d { get; private set; }

    public Template UnitIndicatorsTemplate { get; private set; }

    public Template DamageIndicatorTemplate { get; private set; }

    public Template BuffIndicatorTemplate { get; private set; }

    /// <summary>Never calls back if the canvas goes first.</summary>
    public void LoadTemplates(Action onLoaded)
    {
        int left = 3;
        Load(_unitIndicators, template => UnitIndicatorsTemplate = template);
        Load(_damageIndicator, template => DamageIndicatorTemplate = template);
        Load(_buffIndicator, template => BuffIndicatorTemplate = template);

        void Load(ContentReference reference, Action<Template> keep) =>
            ResourceManager.Instance.Load<Template>(reference).AddTo(Object).OnLoadComplete += task =>
            {
                keep(task.Handle.Result);
                if (--left == 0 && IsAlive) onLoaded();
            };
    }
}
