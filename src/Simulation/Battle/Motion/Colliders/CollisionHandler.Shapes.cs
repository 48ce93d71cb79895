namespace CSCommon.Motion;

// The tests of one obstacle. A hit says where to push the unit: by normal times depth.
public partial class CollisionHandler
{
    /// <summary>Circles and boxes; nothing else stands in the way.</summary>
    private static bool CollisionWith(RoleData role, ICollider collider, fix3 position, out fix3 push)
    {
        fix3 offset = position - collider.Position;
        offset.y = fix.Zero;
        fix3 normal = default;
        fix depth = default;
        bool hit = collider switch
        {
            BoxCollider box => CollisionWithBox(role, box, offset, out normal, out depth),
            CircleCollider circle => CollisionWithCircle(role, circle, offset, out normal, out depth),
            _ => false,
        };
        push = hit ? normal * depth : default;
        return hit;
    }

    public static bool CollisionWithCircle(RoleData role, CircleCollider circle, fix3 offset, out fix3 normal, out fix depth)
    {
        normal = default;
        depth = default;
        fix reach = circle.ColliderRadius + role.Radius;
        fix distanceSquared = offset.lengthSquared;
        if (reach * reach < distanceSquared)
            return false;
        fix distance = fixMath.sqrt(distanceSquared);
        normal = offset.Normalize(distance);
        depth = reach - distance;
        return true;
    }

    /// <summary>Boxes keep units away by their full width.</summary>
    public static bool CollisionWithBox(RoleData role, BoxCollider box, fix3 offset, out fix3 normal, out fix depth)
    {
        normal = default;
        depth = default;
        fix width = role.Model.Width;
        fix2 local = ToLocal(box, offset);
        fix2 distance = fixMath.abs(local);
        fix2 outside = fix2.Max(distance - box.HalfSize, fix2.zero);
        if (width * width < outside.lengthSquared)
            return false;

        if (outside == fix2.zero)
        {
            fix2 inside = distance - box.HalfSize;
            fix alongZ = new fix2(inside.x - distance.x, -distance.y).lengthSquared;
            fix alongX = new fix2(-distance.x, inside.y - distance.y).lengthSquared;
            if (alongZ < alongX)
            {
                depth = fixMath.sqrt(alongZ);
                normal = new fix3(fix.Zero, fix.Zero, fixMath.sign(local.y));
            }
            else
            {
                depth = fixMath.sqrt(alongX);
                normal = new fix3(fixMath.sign(local.x), fix.Zero, fix.Zero);
            }
        }
        else
        {
            fix3 away = new(fixMath.sign(local.x) * outside.x, fix.Zero, fixMath.sign(local.y) * outside.y);
            fix length = away.length;
            depth = width - length;
            normal = away.Normalize(length);
        }

        if (box.IsObb)
        {
            fix3 push = normal * depth;
            fix2 right = box.Right;
            fix3 turned = new(right.x * push.x - right.y * push.z, push.y, right.y * push.x + right.x * push.z);
            depth = turned.length;
            normal = turned.Normalize(depth);
        }
        return true;
    }

    public static bool CollisionWithCircle(fix3 point, fix radius, CircleCollider circle)
    {
        fix reach = radius + circle.ColliderRadius;
        return reach * reach >= (point - circle.Position).lengthSquared;
    }

    public static bool CollisionWithBox(fix3 point, fix radius, BoxCollider box)
    {
        fix2 distance = fixMath.abs(ToLocal(box, point - box.Position));
        return radius * radius >= fix2.Max(distance - box.HalfSize, fix2.zero).lengthSquared;
    }

    private static fix2 ToLocal(BoxCollider box, fix3 offset)
    {
        if (!box.IsObb)
            return new fix2(offset.x, offset.z);
        fix2 right = box.Right;
        return new fix2(right.x * offset.x + right.y * offset.z, (-right.y) * offset.x + right.x * offset.z);
    }
}
