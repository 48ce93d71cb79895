/*
 * Joins a movable's place to bounds that a quad tree sorts.
 */
namespace CSCommon.Motion;

public interface ICollider : IMovable, IBounds
{
    fix ColliderRadius { get; }

    bool DisabledCollision { get; }
}
