/*
 * Keeps two wobble amplitudes, for X and Z, that movement feeds and time wears down. OnEnabled
 * fetches the material, without which Frame does nothing. Wobble first damps the amplitudes and
 * sends them to the shader, multiplied by a sine, then adds the movement since the last stored
 * position and rotation, which therefore shows one frame later.
 */
namespace KorvoGame.CityScene;

using System.Numerics;
using Korvo.Engine;

/// <summary>Lets a liquid move when its container is moved, and come to rest again.</summary>
public sealed class LiquidShaderController : Component
{
    [Authored("liquid")]
    MeshRenderer _targetRenderer;

    [Authored]
    float _maxWobble = 0.01f;

    [Authored]
    float _wobbleSpeed = 1;

    [Authored]
    float _recovery = 1;

    Material _material;
    Vector3 _lastPos;
    Vector3 _lastRot;
    float _wobbleAmountToAddX;
    float _wobbleAmountToAddZ;
    float _time = 0.5f;

    protected override void OnEnabled() => _material = _targetRenderer.OrNull()?.Material;

    protected override void Frame()
    {
        // Skips frames in which no time has passed, because a speed cannot be computed.
        if (_material != null && Clock.Delta > 0)
            Wobble(Clock.Delta);
    }

    void Wobble(float seconds)
    {
        _time += seconds;
        // The share of the amplitudes that survives this frame, such as 0.98 for 0.02 seconds and
        // a recovery of 1. Without the clamp, a long frame could make it negative and flip the
        // wobble.
        float kept = 1 - Math.Clamp(seconds * _recovery, 0, 1);
        float swing = MathF.Sin(MathF.Tau * _wobbleSpeed * _time);
        _wobbleAmountToAddX *= kept;
        _wobbleAmountToAddZ *= kept;
        _material.SetFloat("_WobbleX", _wobbleAmountToAddX * swing);
        _material.SetFloat("_WobbleZ", _wobbleAmountToAddZ * swing);

        var position = _targetRenderer.Transform.Position;
        var angles = _targetRenderer.Transform.Euler;
        var velocity = (_lastPos - position) / seconds;
        var angularVelocity = angles - _lastRot;
        // Limits what one frame adds, not the sum. With a maximum of 0.01 and no rotation, a
        // velocity of 0.5 adds 0.005, and 1 or more adds 0.01.
        _wobbleAmountToAddX += Math.Clamp(
            (velocity.X + 0.2f * angularVelocity.Z) * _maxWobble,
            -_maxWobble,
            _maxWobble
        );
        _wobbleAmountToAddZ += Math.Clamp(
            (velocity.Z + 0.2f * angularVelocity.X) * _maxWobble,
            -_maxWobble,
            _maxWobble
        );
        _lastPos = position;
        _lastRot = angles;
    }
}
