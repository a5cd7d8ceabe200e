namespace Korvo.App;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;

/// <summary>
/// Loads the templates of the unit indicators. Its object, on the battle's canvas, is the parent of the indicators.
/// </summary>
public sealed class BattleUiLinks : Component
{
    [Authored]
    ContentReference _unitIndicators;

    [Authored]
    ContentReference _damageIndicator;

    [Authored]
    ContentReference _buffIndicator;

    [Authored]
    ContentReference _debugUnit;

    [Authored]
    ContentReference _debugObstacle;

    [Authored]
    public Camera Camera2d { get; private set; }

    public Template UnitIndicatorsTemplate { get; private set; }

    public Template DamageIndicatorTemplate { get; private set; }

    public Template BuffIndicatorTemplate { get; private set; }

    /// <summary>The template for units in debug mode. In other battles, both debug templates are null.</summary>
    public Template DebugUnitTemplate { get; private set; }

    public Template DebugObstacleTemplate { get; private set; }

    /// <param name="onLoaded">Called when all templates are loaded, unless the canvas was destroyed before.</param>
    public void LoadTemplates(bool isDebug, Action onLoaded)
    {
        int loadsLeft = 0;
        Load(_unitIndicators, template => UnitIndicatorsTemplate = template);
        Load(_damageIndicator, template => DamageIndicatorTemplate = template);
        Load(_buffIndicator, template => BuffIndicatorTemplate = template);
        if (isDebug)
        {
            Load(_debugUnit, template => DebugUnitTemplate = template);
            Load(_debugObstacle, template => DebugObstacleTemplate = template);
        }

        void Load(ContentReference reference, Action<Template> store)
        {
            loadsLeft++; // No load completes before all of them were started.
            ResourceManager.Instance.Load<Template>(reference).AddTo(Object).OnLoadComplete += task =>
            {
                store(task.Handle.Result);
                loadsLeft--;
                if (loadsLeft == 0 && IsAlive)
                    onLoaded();
            };
        }
    }
}
