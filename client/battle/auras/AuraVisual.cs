namespace Korvo.Battle;

using System.Numerics;
using Korvo.Engine;

/// <summary>Adapts an effect to its radius.</summary>
public interface IAuraVisualConfigurator
{
    void SetRadius(float radius);
}

/// <summary>Scales the parts of an effect with its radius.</summary>
public sealed class AuraVisual : Component, IAuraVisualConfigurator
{
    /// <summary>The multiplier that means: the size along this axis does not depend on the radius.</summary>
    const float UnscaledAxis = -1;

    [Authored]
    public PartScale[] PartsScale = [];

    public void SetRadius(float radius)
    {
        foreach (var part in PartsScale)
        {
            var transform = part.Part.Transform;
            var currentScale = transform.LocalScale;
            transform.LocalScale = new(GetScale(0), GetScale(1), GetScale(2));

            float GetScale(int axis) =>
                part.ScaleMult[axis] == UnscaledAxis ? currentScale[axis] : part.ScaleMult[axis] * radius;
        }
    }

    public sealed class PartScale
    {
        [Authored]
        public SceneObject Part;

        [Authored]
        public Vector3 ScaleMult = Vector3.One;
    }
}
