/*
 * Adds nothing to Mediator beyond handing it its own name.
 */
using MVC.Patterns;
using Ombrel.Kernal;

namespace ClientOnly.Bullet;

public sealed class BulletMediator(GameFacade facade, Transform[] layers) : Mediator(facade, nameof(BulletMediator), layers);
